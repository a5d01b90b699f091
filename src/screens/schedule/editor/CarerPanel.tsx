import { Button, Group, Text } from '@mantine/core'
import { IconChevronRight } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useId } from 'react'
import { getDateString, getShortTimeString } from '../../../common/dates'
import { t } from '../../../common/texts'
import { vl } from '../../../common/vl'
import { PersonAvatar } from '../../../ui/PersonAvatar'
import { TimeField } from '../../../ui/time/TimeField'
import type { VisitEditing } from './VisitEditing'
import classes from './VisitSlotEditView.module.css'
import { withPlannedStart } from './visitTimes'

/** Wide enough for a whole time, also with the phone's larger text. */
export const timeWidth = () => (vl.phoneApp ? 140 : 104)

interface CarerPanelProps {
  editing: VisitEditing
  /** Takes the carers off the visit. Without it this isn't offered. */
  onRelease?: () => void
}

/** The carers of the visit, and when they come within its window. */
export const CarerPanel = observer(function CarerPanel({ editing, onRelease }: CarerPanelProps) {
  const { form, times } = editing
  const id = useId()
  const carer = vl.nurseCollection?.get(form.get('nurse_id'))
  const others = form.get('additionalUsers') ?? []
  return (
    <div>
      <Text fw={650} mb={4}>
        {t('visits.carers for this visit', {
          count: others.length + 1,
          date: getDateString(times.slotStartTime),
        })}
      </Text>
      <div className={classes.carer}>
        <Group gap="sm" wrap="nowrap">
          {carer && <PersonAvatar kind="nurses" person={carer.attributes} size={30} />}
          <Text fw={650} flex={1}>
            {carer && vl.nurseCollection?.getDistinctName(carer)}
          </Text>
          {onRelease && (
            <Button
              variant="subtle"
              size="compact-md"
              rightSection={<IconChevronRight size={16} />}
              onClick={onRelease}
            >
              {t('functions.release')}
            </Button>
          )}
        </Group>
        <Group gap="sm">
          <label htmlFor={id}>{t('visits.start time')}</label>
          <TimeField
            id={id}
            data-path="plannedStartTime"
            w={timeWidth()}
            value={getShortTimeString(times.plannedStartTime, null)}
            onChange={(time) => time && editing.setTimes(withPlannedStart(times, time))}
          />
          {t('general.time range to')} {getShortTimeString(times.plannedEndTime, '')}
        </Group>
        {others.length > 0 && (
          <Text size="sm">
            {t('nurses.additionalUsers')}:{' '}
            {others.map((id) => vl.nurseCollection?.findDistinctName(id) ?? '-').join(', ')}
          </Text>
        )}
      </div>
    </div>
  )
})
