import { Button, NativeSelect } from '@mantine/core'
import { IconChevronRight, IconChevronUp } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useEffect, useRef, useState } from 'react'
import { t } from '../../../common/texts'
import { cancellationReasons, type CancellationReason } from '../../../model/visit/VisitRecord'
import { getVisitCancellationReasonString } from '../../../model/visit/visitTexts'
import { LimitedTextarea } from '../../../ui/TextCounter'
import { useAction } from '../../../ui/useAction'
import type { VisitProcess } from '../VisitProcess'

const longestNotes = 1000

/** Records that the visit doesn't take place, and why. While this is open, the visit can't be started or ended. */
export const VisitCancellation = observer(function VisitCancellation({ process }: { process: VisitProcess }) {
  const isOpen = process.cancellationInfoVisible
  const toggle = useRef<HTMLButtonElement>(null)
  // This is last on the page, so what it opens would be out of sight.
  useEffect(() => {
    if (isOpen) toggle.current?.scrollIntoView({ block: 'start' })
  }, [isOpen])
  return (
    <>
      <Button
        ref={toggle}
        variant="default"
        justify="space-between"
        rightSection={isOpen ? <IconChevronUp /> : <IconChevronRight />}
        aria-expanded={isOpen}
        disabled={process.state === 'working'}
        onClick={() => process.toggleVisitCancellation()}
      >
        {t('visits.cancellation.visit cancellation')}
      </Button>
      {isOpen && <CancellationForm process={process} />}
    </>
  )
})

const CancellationForm = observer(function CancellationForm({ process }: { process: VisitProcess }) {
  const { reason, notes } = process.cancellationDraft
  const [isReasonMissing, setReasonMissing] = useState(false)
  const { run, isRunning } = useAction(async () => {
    setReasonMissing(!reason)
    if (reason) await process.cancelVisit(reason, notes)
  })
  return (
    <>
      <NativeSelect
        size="lg"
        label={t('visits.cancellation.cancellationReason.label')}
        value={reason}
        error={isReasonMissing && t('visits.cancellation.no cancellation reason')}
        onChange={(event) => {
          process.setCancellationDraft({ reason: event.currentTarget.value as CancellationReason | '' })
          setReasonMissing(false)
        }}
        data={[
          { value: '', label: t('form.select one') },
          ...cancellationReasons.map((value) => ({
            value,
            label: getVisitCancellationReasonString(value),
          })),
        ]}
      />
      <LimitedTextarea
        label={t('visits.cancellation.notes')}
        maxLength={longestNotes}
        isCut
        value={notes}
        onChange={(typed) => process.setCancellationDraft({ notes: typed })}
      />
      <Button variant="outline" color="red" loading={isRunning} onClick={() => void run()}>
        {t('visits.cancellation.cancel')}
      </Button>
    </>
  )
})
