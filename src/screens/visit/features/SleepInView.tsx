import { UnstyledButton } from '@mantine/core'
import { runInAction } from 'mobx'
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { t } from '../../../common/texts'
import { vl } from '../../../common/vl'
import { EVisitFeatureSleepIn } from '../../../model/visit/constants'
import { SleepIn } from '../../../model/visit/features/SleepIn'
import type { Visit } from '../../../model/visit/Visit'
import type { SleepInRecord } from '../../../model/visit/VisitRecord'
import { NumericKeypad } from '../../../ui/numpad'
import classes from '../elements/elements.module.css'
import { TickBox } from '../elements/Tick'

interface SleepInViewProps {
  visit: Visit
  isReadOnly: boolean
}

/** Whether the carer slept at the client's, and how many hours they were awake; only where the organisation asks for it. */
export const SleepInView = observer(function SleepInView({ visit, isReadOnly }: SleepInViewProps) {
  const [isTyping, setIsTyping] = useState(false)
  const isOn = vl.settings().get('features')?.sleepIn
  const sleepIn = isOn ? visit.getFeature(EVisitFeatureSleepIn) : undefined
  useEffect(() => {
    if (!isOn || isReadOnly || sleepIn) return
    runInAction(() => {
      visit.setFeature(EVisitFeatureSleepIn, new SleepIn())
      // An empty answer isn't the carer's change, so it is only stored with the next one.
      visit.set('features', visit.features.toJSON(), { fromLists: true, doNotCache: true })
    })
  }, [visit, isOn, isReadOnly, sleepIn])
  const isChecked = !!sleepIn?.get('checked')
  if (!sleepIn || (isReadOnly && !isChecked)) return null

  function change(values: Partial<SleepInRecord>) {
    runInAction(() => {
      visit.getFeature(EVisitFeatureSleepIn)?.set(values)
      visit.updateElements()
    })
  }

  const hours = Number.parseInt(sleepIn.get('wakingHours') ?? '', 10) || 0
  return (
    <div>
      <UnstyledButton
        className={classes.line}
        role="checkbox"
        aria-checked={isChecked}
        disabled={isReadOnly}
        onClick={() => change({ checked: !isChecked })}
      >
        <span className={classes.label}>{t('settings.features.sleep in')}</span>
        <TickBox isTicked={isChecked} isReadOnly={isReadOnly} />
      </UnstyledButton>
      {isChecked && (
        <UnstyledButton className={classes.line} disabled={isReadOnly} onClick={() => setIsTyping(true)}>
          <span className={classes.label}>{t('settings.features.waking hours')}</span>
          <span className={classes.value} data-editable={!isReadOnly || undefined}>
            {hours}
          </span>
        </UnstyledButton>
      )}
      {isTyping && (
        <NumericKeypad
          label={t('settings.features.waking hours')}
          value={hours}
          showComma={false}
          onDone={(numpad) => change({ wakingHours: numpad.getValue() })}
          onClose={() => setIsTyping(false)}
        />
      )}
    </div>
  )
})
