import { Button } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { t } from '../../../common/texts'
import type { Visit } from '../../../model/visit/Visit'
import { AlertArea } from '../../../ui/AlertArea'
import { DropDownPicker } from '../../../ui/select'
import { makeUnreadTexts, UnreadTextsContext } from '../../../ui/unreadTexts'
import { useAction } from '../../../ui/useAction'
import { useShared } from '../../../ui/useShared'
import type { VisitProcess } from '../VisitProcess'

/** Hands the visit to a colleague; it needs the network. */
export const AssignToCarer = observer(function AssignToCarer({
  process,
  visit,
}: {
  process: VisitProcess
  visit: Visit
}) {
  const { data } = useShared('nurseCollection')
  const [carerId, setCarerId] = useState<number | null>(null)
  const [unread] = useState(makeUnreadTexts)
  const { run, isRunning, failure } = useAction(() => process.assignToCarer(carerId!))
  if (!data) return null
  return (
    <UnreadTextsContext.Provider value={unread}>
      <DropDownPicker
        label={t('visits.carer assign visit.label')}
        placeholder={t('form.select')}
        collection={data[0].getActiveCarersForTeam('all')}
        optionFormatter={(carer) => data[0].getDistinctName(carer)}
        toFilterIds={[visit.getCarerId()]}
        value={carerId}
        onChange={setCarerId}
        clearable
      />
      <AlertArea>{failure}</AlertArea>
      <Button
        variant="default"
        disabled={carerId === null || unread.size > 0}
        loading={isRunning}
        onClick={() => void run()}
      >
        {t('visits.carer assign visit.action')}
      </Button>
    </UnreadTextsContext.Provider>
  )
})
