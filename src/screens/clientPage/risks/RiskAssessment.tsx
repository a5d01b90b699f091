import { ActionIcon, Button, Tooltip } from '@mantine/core'
import { IconPlus, IconPrinter } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { ApiUrls } from '../../../common/ApiUrls'
import { getDateString, getModelDateString } from '../../../common/dates'
import { requestList } from '../../../common/http'
import { t } from '../../../common/texts'
import { vl } from '../../../common/vl'
import type { Client } from '../../../model/client/Client'
import {
  getAssessmentDay,
  getAssessmentMoment,
  getRiskPath,
  newRisk,
  RiskAssessment as Assessment,
  type AssessedRiskRecord,
  type RiskTypeRecord,
} from '../../../model/client/RiskAssessment'
import { AlertArea } from '../../../ui/AlertArea'
import { DateField } from '../../../ui/dates'
import { ChangeCount, Form, FormSummary } from '../../../ui/form'
import { Loadable } from '../../../ui/Loadable'
import { DropDownPicker } from '../../../ui/select'
import { showSuccess } from '../../../ui/toasts'
import { UnreadTextsContext } from '../../../ui/unreadTexts'
import { useAction } from '../../../ui/useAction'
import { useLoaded } from '../../../ui/useLoaded'
import { usePageMark } from '../../../ui/usePageMark'
import { useShared } from '../../../ui/useShared'
import { RiskListItem } from './RiskListItem'
import classes from './risks.module.css'

/** Edits the assessment of a client's risks. */
export const RiskAssessment = observer(function RiskAssessment({ client }: { client: Client }) {
  const clientId = client.id!
  const loaded = useLoaded(clientId, async () => {
    const [assessment, types] = await Promise.all([
      new Assessment({}, { clientId }).fetch(),
      requestList<RiskTypeRecord>(ApiUrls.MANAGER_API_RISK_TYPES),
    ])
    return { assessment, types }
  })
  return (
    <Loadable of={loaded}>
      {(data) => <Editor key={data.assessment.get('id')} client={client} {...data} />}
    </Loadable>
  )
})

type DayPath = 'completed' | 'review'

const dayOf = (moment: string | null) => (moment ? getModelDateString(getAssessmentDay(moment)) : null)
const showDay = (moment: unknown) => (moment ? getDateString(getAssessmentDay(moment as string)) : '')

const Editor = observer(function Editor({
  client,
  assessment,
  types,
}: {
  client: Client
  assessment: Assessment
  types: RiskTypeRecord[]
}) {
  usePageMark('form')
  const [form] = useState(() => new Form(assessment))
  const { run, isRunning, failure } = useAction(form.save)
  const users = useShared('userCollection')
  const risks = form.get('risks')
  const { error: noRisks } = form.wrapper('risks')

  const change = (changed: AssessedRiskRecord, values: Partial<AssessedRiskRecord>) =>
    form.set(
      'risks',
      form
        .get('risks')
        .map((risk) => (getRiskPath(risk) === getRiskPath(changed) ? { ...risk, ...values } : risk)),
    )
  const remove = (left: AssessedRiskRecord) =>
    form.set(
      'risks',
      form.get('risks').filter((risk) => getRiskPath(risk) !== getRiskPath(left)),
    )
  const add = () => form.set('risks', [...form.get('risks'), newRisk()])

  const dayField = (path: DayPath) => ({
    ...form.field(path, { show: showDay }),
    value: dayOf(form.get(path)),
    onChange: (day: string | null) => form.set(path, day && getAssessmentMoment(day)),
  })

  async function save() {
    if ((await run()) && !form.hasChanges) showSuccess(t('clients.risk assessment.save successful'))
  }

  return (
    <UnreadTextsContext.Provider value={form.unread}>
      <div className={classes.printHead}>
        <h1>{t('clients.tabs.risk assessment')}</h1>
        <h2>{client.getFullName()}</h2>
        <dl>
          <dt>{t('clients.risk assessment.completed by')}</dt>
          <dd>{vl.userCollection?.get(form.get('createdBy'))?.getFullName()}</dd>
          <dt>{t('clients.risk assessment.completed date')}</dt>
          <dd>{showDay(form.get('completed'))}</dd>
          <dt>{t('clients.risk assessment.set review date')}</dt>
          <dd>{showDay(form.get('review'))}</dd>
        </dl>
      </div>
      <div className={`${classes.fields} doNotPrint`}>
        <DropDownPicker
          label={t('clients.risk assessment.completed by')}
          collection={users.data?.[0] ?? []}
          optionFormatter={(user) => user.getFullName()}
          {...form.field('createdBy', {
            show: (id) => vl.userCollection?.get(id as number)?.getFullName() ?? '',
          })}
          // The back end expects text.
          onChange={(id) => form.set('createdBy', id === null ? null : String(id))}
        />
        <DateField label={t('clients.risk assessment.completed date')} {...dayField('completed')} />
        <DateField label={t('clients.risk assessment.set review date')} {...dayField('review')} />
        <Tooltip label={t('functions.print')}>
          <ActionIcon
            className={classes.print}
            aria-label={t('functions.print')}
            onClick={() => window.print()}
          >
            <IconPrinter />
          </ActionIcon>
        </Tooltip>
      </div>
      {risks.map((risk) => (
        <RiskListItem
          key={risk.uuid ?? risk.id}
          form={form}
          risk={risk}
          types={types}
          onChange={(values) => change(risk, values)}
          onDelete={() => remove(risk)}
        />
      ))}
      <div className={`${classes.add} doNotPrint`}>
        {types.length > 0 ? (
          <Button variant="default" leftSection={<IconPlus size={18} />} onClick={add}>
            {t('clients.risk assessment.add new row')}
          </Button>
        ) : (
          <Button component="a" href="#settings/risks" variant="default" leftSection={<IconPlus size={18} />}>
            {t('clients.risk assessment.go to settings')}
          </Button>
        )}
        {noRisks && <div className={classes.refusal}>{noRisks}</div>}
      </div>
      <div className={`${classes.saveBar} doNotPrint`}>
        <div className={classes.summary}>
          <FormSummary form={form} />
          {failure.length > 0 && (
            <AlertArea>{[t('clients.risk assessment.save failed'), ...failure]}</AlertArea>
          )}
        </div>
        <ChangeCount form={form} />
        <Button loading={isRunning} onClick={() => void save()}>
          {t('functions.save')}
        </Button>
      </div>
    </UnreadTextsContext.Provider>
  )
})
