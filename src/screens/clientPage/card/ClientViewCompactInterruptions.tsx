import { ActionIcon, UnstyledButton } from '@mantine/core'
import { IconPlus } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { getDateString } from '../../../common/dates'
import { vent } from '../../../common/events'
import { t } from '../../../common/texts'
import type { Client } from '../../../model/client/Client'
import { InterruptionCollection } from '../../../model/interruption/InterruptionCollection'
import { listOf } from '../../../model/listOf'
import { openInterruptionEditor } from '../../schedule'
import classes from './card.module.css'

/** The client's absences, without those that end before the days shown in the calendar. */
export const ClientViewCompactInterruptions = observer(function ClientViewCompactInterruptions({
  client,
}: {
  client: Client
}) {
  const [shownDate, setShownDate] = useState<number>(Infinity)
  useEffect(() => vent.on('clientCalendar:setDate', (day) => setShownDate(day.getTime())), [])

  const absences = listOf(InterruptionCollection, client.get('interruptions'))
  const relevant = absences.filter((absence) => (absence.getEndTime() ?? Infinity) >= shownDate)
  return (
    <section className={classes.section}>
      <div className={classes.titleBar}>
        <h2 className={classes.label}>{t('interruptions.interruptions')}</h2>
        <ActionIcon
          size={30}
          color="petrol"
          aria-label={t('interruptions.new interruption for', { name: client.getFullName() })}
          onClick={() => openInterruptionEditor({ client })}
        >
          <IconPlus size={20} />
        </ActionIcon>
      </div>
      {!absences.length && t('interruptions.no interruptions')}
      {relevant.map((absence) => {
        const end = absence.getEndTime()
        return (
          <UnstyledButton
            key={absence.id}
            className={classes.absence}
            onClick={() => openInterruptionEditor({ client, interruption: absence.toJSON() })}
          >
            <strong>{absence.get('description')}</strong> {getDateString(absence.getStartTime()!)}
            {end === null ? ' ->' : ` - ${getDateString(end)}`}
          </UnstyledButton>
        )
      })}
    </section>
  )
})
