import { Group, Loader, Text } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { t, type TextKey } from '../../common/texts'
import type { Visit } from '../../model/visit/Visit'
import { AlertArea } from '../../ui/AlertArea'
import { askWith, Dialog } from '../../ui/dialog'
import { LocationCheck, type Place } from './LocationCheck'

function getActionText(visit: Visit): TextKey {
  if (visit.isNotStarted()) return 'visits.start anyway'
  return visit.isComplete() ? 'visits.edit anyway' : 'visits.save anyway'
}

interface LocationCheckDialogProps {
  check: LocationCheck
  action: TextKey
  onAction: () => void
  onClose: () => void
}

/** Tells carers whether they are where the visit takes place. They may continue in any case. */
const LocationCheckDialog = observer(function LocationCheckDialog({
  check,
  action,
  onAction,
  onClose,
}: LocationCheckDialogProps) {
  const { isSearching, secondsLeft, isInside, hasFix } = check
  useEffect(() => check.start(), [check])
  return (
    <Dialog
      title={t(isInside ? 'visits.location verified' : 'general.warning')}
      action={isSearching ? `${t('visits.get location')} (${secondsLeft})` : t(action)}
      isActionDisabled={isSearching}
      onAction={onAction}
      onClose={onClose}
    >
      {isInside ? (
        <AlertArea kind="success">{t('visits.inside area')}</AlertArea>
      ) : (
        <AlertArea kind="warning">
          {t(isSearching || hasFix ? 'visits.outside area' : 'visits.location error')}
        </AlertArea>
      )}
      {isSearching && (
        <Group gap="sm" wrap="nowrap">
          <Loader size="xs" />
          <Text>{t('visits.waiting gps')}</Text>
        </Group>
      )}
    </Dialog>
  )
})

/**
 * Finds out where the carer is. Resolves with the best place found, which may be empty, or with null when the carer doesn't
 * continue.
 */
export function askForPlace(visit: Visit, planned: { lat: number; lng: number }) {
  const check = new LocationCheck(planned)
  return askWith<Place>('wrongReportingLocationModal', (answer) => (
    <LocationCheckDialog
      check={check}
      action={getActionText(visit)}
      onAction={() => answer(check.best)}
      onClose={() => answer(null)}
    />
  ))
}
