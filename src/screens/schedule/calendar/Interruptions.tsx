import { observer } from 'mobx-react-lite'
import { getDayAfter } from '../../../common/dates'
import { Client } from '../../../model/client/Client'
import type { InterruptionRecord } from '../../../model/interruption/InterruptionRecord'
import type { Nurse } from '../../../model/user/Nurse'
import type { User } from '../../../model/user/User'
import { InterruptionBox, ServiceContractBox } from '../absences/InterruptionBox'
import type { ShownDays } from './calendarTime'
import { getAbsencePieces, getContractPieces } from './dayPieces'

interface InterruptionsProps {
  person: Client | User<any>
  days: ShownDays
  /** The index of the column. */
  day: number
  hourHeight: number
}

/** The parts of a day for which nothing is planned: absences, and the time before and after a client's service. */
export const Interruptions = observer(function Interruptions({
  person,
  days,
  day,
  hourHeight,
}: InterruptionsProps) {
  const client = person instanceof Client ? person : undefined
  // The signed-in carer's own record has absences too: they come with the sign-in.
  const nurse = client ? undefined : (person as Nurse)
  const absences = (person as Nurse).get('interruptions') as InterruptionRecord[] | undefined
  const column = { dayStart: getDayAfter(days.first, day).getTime(), hourHeight }
  const isHere = (piece: { day: number }) => piece.day === day
  return (
    <>
      {client &&
        getContractPieces(client.get('clientServiceInformation'), days)
          .filter(isHere)
          .map(({ start, end, isStart }) => (
            <ServiceContractBox key={start} {...column} {...{ client, start, end, isStart }} />
          ))}
      {getAbsencePieces(absences ?? [], days)
        .filter(isHere)
        .map(({ interruption, start, end }) => (
          <InterruptionBox
            key={`${interruption.id}/${start}`}
            {...column}
            {...{ interruption, client, nurse, start, end }}
          />
        ))}
    </>
  )
})
