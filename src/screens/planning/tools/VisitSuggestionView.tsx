import { Tabs, Text } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useMemo, useState } from 'react'
import { getDateString } from '../../../common/dates'
import { t } from '../../../common/texts'
import { trackIntercomEvent } from '../../../common/trackIntercomEvent'
import { track } from '../../../platform/analytics'
import { AlertArea } from '../../../ui/AlertArea'
import { Dialog } from '../../../ui/dialog'
import { Empty, Loadable } from '../../../ui/Loadable'
import { RichText } from '../../../ui/RichText'
import { TabRow } from '../../../ui/TabRow'
import { showWarning } from '../../../ui/toasts'
import { useLoaded } from '../../../ui/useLoaded'
import { DayPreview } from '../day'
import type { DayBoard } from '../DayBoard'
import { EOptimizeCopyVisits, remember } from './assignVisits'
import { copyDay } from './copyDay'
import { makePreview } from './makePreview'
import { openToolDialog } from './openToolDialog'
import { VisitSuggestionModel, type MatchingDay } from './VisitSuggestionModel'

interface SuggestionProps {
  board: DayBoard
  onClose: () => void
}

/** Copies the carers of a past day onto the planned one. Offers the days that match best, each with a preview. */
const VisitSuggestionView = observer(function VisitSuggestionView({ board, onClose }: SuggestionProps) {
  const [day] = useState(() => board.startDate)
  const suggestions = useLoaded(day.getTime(), () =>
    new VisitSuggestionModel({ day, team: board.team }).fetch(),
  )
  const matches = useMemo(() => suggestions.data?.getMatches() ?? [], [suggestions.data])
  const [chosen, setChosen] = useState<string | null>(null)
  const [isOverwriting, setOverwriting] = useState(false)
  const selected = (matches.find(({ key }) => key === chosen) ?? matches[0])?.key

  async function copy() {
    if (!suggestions.data || !selected) return false
    if (!isOverwriting && hasPlannedVisits(board)) {
      setOverwriting(true)
      return false
    }
    const visits = suggestions.data.getCollection(selected)
    if (isOverwriting) visits.setOverwrite(board.startDate.getTime(), board.endDate.getTime())
    try {
      const leftOut = await copyDay(board, visits)
      if (leftOut) showWarning(t('visits.copy left out', { count: leftOut }))
    } catch (error) {
      // The next attempt asks again, about the day as it is then.
      setOverwriting(false)
      suggestions.reload()
      throw error
    }
    track('visit_copy_activated', 'copy')
    trackIntercomEvent('visits_copy_visits_successful')
    remember(EOptimizeCopyVisits)
  }

  return (
    <Dialog
      title={t('visits.copy visits')}
      size={isOverwriting ? undefined : 'min(1240px, 94vw)'}
      action={t(isOverwriting ? 'visits.release and accept' : 'functions.accept')}
      isDangerous={isOverwriting}
      isActionDisabled={!selected}
      onAction={copy}
      onClose={onClose}
    >
      {isOverwriting ? (
        <AlertArea kind="warning">
          <RichText text="visits.visits allocated info" />
        </AlertArea>
      ) : (
        <>
          <AlertArea kind="info">{t('visits.choose suggestion day')}</AlertArea>
          <Loadable
            of={suggestions}
            isEmpty={() => !matches.length}
            empty={<Empty>{t('visits.no matching days')}</Empty>}
          >
            {(model) => (
              <>
                <Tabs value={selected ?? null} onChange={setChosen} my="md">
                  <TabRow value={selected ?? null}>
                    {matches.map((match) => (
                      <Tabs.Tab key={match.key} value={match.key}>
                        <MatchLabel match={match} />
                      </Tabs.Tab>
                    ))}
                  </TabRow>
                </Tabs>
                {selected && <Preview board={board} suggestions={model} selected={selected} />}
              </>
            )}
          </Loadable>
        </>
      )}
    </Dialog>
  )
})

interface PreviewProps {
  board: DayBoard
  suggestions: VisitSuggestionModel
  /** The past day. */
  selected: string
}

/** The planned day with the carers of a past one. It keeps its scroll position, so that past days can be compared. */
const Preview = observer(function Preview({ board, suggestions, selected }: PreviewProps) {
  const preview = useMemo(
    () => makePreview(board, suggestions.getCollection(selected).models),
    [board, suggestions, selected],
  )
  return (
    <>
      <Text fw={650} mb="xs">
        {t('visits.suggestion for day', { date: getDateString(board.startDate) })}
      </Text>
      <div style={{ height: 'min(46vh, 520px)' }}>
        <DayPreview board={preview} />
      </div>
    </>
  )
})

const MatchLabel = ({ match: { percentage, date } }: { match: MatchingDay }) => (
  <>
    <strong>{t('visits.roster match', { percentage })}</strong> ({getDateString(date)})
  </>
)

/** Visits without a planned time, and those that began the day before, aren't in the way of a copy. */
const hasPlannedVisits = ({ shownVisits, startDate }: DayBoard) =>
  shownVisits.some((visit) => (visit.getPlannedStartTime() ?? 0) >= startDate.getTime())

export function openCopyDialog(board: DayBoard) {
  openToolDialog(board, 'suggestionPopup', (close) => <VisitSuggestionView board={board} onClose={close} />)
  trackIntercomEvent('visits_copy_visits_dialog_opened')
}
