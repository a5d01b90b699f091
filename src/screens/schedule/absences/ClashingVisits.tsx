import { Button, Checkbox, Text } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { t } from '../../../common/texts'
import { vl } from '../../../common/vl'
import { AlertArea } from '../../../ui/AlertArea'
import { Loadable } from '../../../ui/Loadable'
import { DropDownPicker } from '../../../ui/select'
import { useShared } from '../../../ui/useShared'
import { lineOf } from './carerAway'
import type { InterruptionEditing } from './InterruptionEditing'
import classes from './InterruptionEditor.module.css'

interface ClashingVisitsProps {
  editing: InterruptionEditing
  clash: NonNullable<InterruptionEditing['clash']>
  /** Called once the visits are out of the way and the absence is saved. */
  onDone: () => void
}

/** The visits that clash with an absence, and what can be done with them. */
export const ClashingVisits = observer(function ClashingVisits({
  editing,
  clash: { isStarted, visits },
  onDone,
}: ClashingVisitsProps) {
  const lists = useShared('nurseCollection', 'clientCollection')
  const isCarer = editing.carerId !== null
  const info = isStarted
    ? t('interruptions.started visits allocated info')
    : t(isCarer ? 'interruptions.visits allocated info assign' : 'interruptions.visits allocated info')
  return (
    <AlertArea kind={isStarted ? 'error' : 'warning'}>
      <Text mb="sm">{info}</Text>
      <strong>{t(isStarted ? 'interruptions.started visits' : 'interruptions.visits to be released')}</strong>
      <Loadable of={lists}>
        {() => (
          <ul className={classes.visits}>
            {visits
              .filter((visit) => !visit.isTask())
              .map((visit) => (
                <li key={visit.id}>
                  {isStarted || !isCarer ? (
                    lineOf(visit, isCarer)
                  ) : (
                    <Checkbox
                      label={lineOf(visit, isCarer)}
                      checked={editing.chosen.includes(visit)}
                      onChange={({ currentTarget }) => editing.choose(visit, currentTarget.checked)}
                    />
                  )}
                </li>
              ))}
          </ul>
        )}
      </Loadable>
      {!isStarted && <Ways key={visits.length} editing={editing} onDone={onDone} />}
    </AlertArea>
  )
})

const Ways = observer(function Ways({
  editing: { activity, carerId, chosen, release, assign },
  onDone,
}: Pick<ClashingVisitsProps, 'editing' | 'onDone'>) {
  const [otherId, setOtherId] = useState<number | null>(null)
  const closeWhenDone = (work: Promise<boolean>) => void work.then((isDone) => isDone && onDone())
  const isHeld = activity !== null || !chosen.length
  const carers = vl.nurseCollection?.filter((carer) => carer.isEnabled()) ?? []
  return (
    <div className={classes.ways}>
      <Button
        variant={otherId === null ? 'filled' : 'default'}
        loading={activity === 'release'}
        disabled={isHeld}
        onClick={() => closeWhenDone(release())}
      >
        {t('functions.release')}
      </Button>
      {carerId !== null && (
        <>
          <DropDownPicker
            aria-label={t('functions.select carer')}
            placeholder={t('functions.select carer')}
            collection={carers}
            optionFormatter={(carer) => vl.nurseCollection!.getDistinctName(carer)}
            toFilterIds={[carerId]}
            value={otherId}
            onChange={setOtherId}
          />
          <Button
            variant={otherId === null ? 'default' : 'filled'}
            loading={activity === 'assign'}
            disabled={isHeld || otherId === null}
            onClick={() => otherId !== null && closeWhenDone(assign(otherId))}
          >
            {t('functions.assign to another')}
          </Button>
        </>
      )}
    </div>
  )
})
