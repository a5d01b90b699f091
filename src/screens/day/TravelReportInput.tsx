import { Textarea, UnstyledButton } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { millisecondsToShortTimeString } from '../../common/dates'
import { toTightLongDistanceString } from '../../common/distances'
import { inFinland, isPropertyEnabled } from '../../common/properties'
import { EPropertyEnableWorkShiftNotes, EPropertyMobileReportTravelTime } from '../../common/propertyNames'
import { t, type TextKey } from '../../common/texts'
import { NumericKeypad } from '../../ui/numpad'
import { ActionSection } from '../../ui/actionPage'
import classes from './TravelReportInput.module.css'
import { distance, passengers, takeTyped, travelTime, type TravelNumber } from './travelReport'
import type { WorkShiftReport } from './WorkShiftReport'

/** How far and how long the carer has travelled in a work shift, with whom, and notes. */
export const TravelReportInput = observer(function TravelReportInput({
  report,
}: {
  report: WorkShiftReport
}) {
  return (
    <ActionSection>
      <TravelField
        label="workShift.travel report input topic"
        name="travelReport.distance"
        kind={distance}
        show={(metres) => toTightLongDistanceString(metres / 1000)}
        report={report}
      />
      {isPropertyEnabled(EPropertyMobileReportTravelTime) && (
        <TravelField
          label="workShift.travel time input topic"
          name="travelReport.travelTime"
          kind={travelTime}
          show={millisecondsToShortTimeString}
          report={report}
        />
      )}
      {inFinland() && (
        <TravelField
          label="workShift.travel report additional passengers"
          name="travelReport.additionalPassengers"
          kind={passengers}
          show={String}
          report={report}
        />
      )}
      {isPropertyEnabled(EPropertyEnableWorkShiftNotes) && (
        <Textarea
          label={t('workShift.travel report notes')}
          autosize
          minRows={3}
          value={report.get('notes') ?? ''}
          onChange={(event) => report.change({ notes: event.currentTarget.value })}
        />
      )}
    </ActionSection>
  )
})

interface TravelFieldProps {
  label: TextKey
  name: 'travelReport.distance' | 'travelReport.travelTime' | 'travelReport.additionalPassengers'
  kind: TravelNumber
  show: (stored: number) => string
  report: WorkShiftReport
}

/** A number that a tap opens on the keypad. */
const TravelField = observer(function TravelField({ label, name, kind, show, report }: TravelFieldProps) {
  const [isOpen, setOpen] = useState(false)
  const stored = report.get(name) || 0
  return (
    <div className={classes.field}>
      <span className="fieldLabel">{t(label)}</span>
      <UnstyledButton
        className={classes.value}
        aria-label={`${t(label)} ${show(stored)}`}
        onClick={() => setOpen(true)}
      >
        {show(stored)}
      </UnstyledButton>
      {isOpen && (
        <NumericKeypad
          label={t(label)}
          {...kind.open(stored)}
          onDone={(numpad) => {
            if (numpad.getValue() === '') return false
            const typed = takeTyped(kind, stored, numpad)
            if (typed !== stored) report.change({ [name]: typed })
            return true
          }}
          onClose={() => setOpen(false)}
        />
      )}
    </div>
  )
})
