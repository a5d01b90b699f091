import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { errorToastLines } from '../../../common/errors'
import { hashHistory } from '../../../common/navigation/HashHistory'
import { isPropertyEnabled } from '../../../common/properties'
import {
  EPropertyKnowsContract,
  EPropertyMobileShowWorkShiftRowsInVisitList,
} from '../../../common/propertyNames'
import type { ScreenProps } from '../../../common/screenProps'
import { t } from '../../../common/texts'
import { vl } from '../../../common/vl'
import type { SyncOptions } from '../../../model/Model'
import { Nurse } from '../../../model/user/Nurse'
import { isSavedAllTheSame } from '../../../model/user/User'
import { getVisitsOfLeavingCarer } from '../../../model/visit/leftBehind'
import { countUnreportedShifts } from '../../../model/work/readShifts'
import { Form } from '../../../ui/form'
import { useAddressPlace } from '../../../ui/form/address'
import { customLimits, leaveEditor, PictureButton, RecordEditor } from '../../../ui/form/editor'
import { Loadable } from '../../../ui/Loadable'
import { showSuccess, showWarning } from '../../../ui/toasts'
import { useLoaded } from '../../../ui/useLoaded'
import { useShared } from '../../../ui/useShared'
import { takeCarerOff } from '../../schedule'
import { confirmLeaving, nameOfClient } from '../confirmLeaving'
import { nurseTabs } from './nurseTabs'

declare module '../../../common/screenProps' {
  interface ScreenProps {
    nurseEdit: { id: string | undefined; currentTab: string | undefined }
  }
}

/** The editor of a carer's record, or of a new carer if there is no id. */
const NurseEdit = observer(function NurseEdit({ id, currentTab }: ScreenProps['nurseEdit']) {
  const carer = useLoaded(id ?? 'new', async () => (id ? new Nurse({ id: Number(id) }).fetch() : new Nurse()))
  const lists = useShared(
    'teamCollection',
    'compliancesCollection',
    'customCarerDayStartLocationCollection',
    'clientCollection',
  )
  return (
    <Loadable of={lists}>
      {() => (
        <Loadable of={carer}>{(record) => <NurseEditor carer={record} firstTab={currentTab} />}</Loadable>
      )}
    </Loadable>
  )
})

/** Only warns if the record was saved but the message with the new PIN failed. */
async function send(copy: Nurse, options: SyncOptions) {
  try {
    await copy.save(null, options)
    if (copy.releaseAllocatedVisits && !isPropertyEnabled(EPropertyKnowsContract))
      await takeOffVisits(copy.id!)
  } catch (error) {
    if (!isSavedAllTheSame(error)) throw error
    for (const line of errorToastLines(error)) showWarning(line)
  }
}

/** Releases the visits for a back end that doesn't do so when it saves. */
async function takeOffVisits(carerId: number) {
  const { allocated } = await getVisitsOfLeavingCarer(carerId)
  for (const { id } of allocated) await takeCarerOff({ id }, carerId)
}

async function confirmArchiving(carer: Nurse, isHere: () => boolean) {
  const reportsShifts = isPropertyEnabled(EPropertyMobileShowWorkShiftRowsInVisitList)
  const [{ allocated, begun }, unreported] = await Promise.all([
    getVisitsOfLeavingCarer(carer.id!),
    reportsShifts ? countUnreportedShifts(carer.id!) : 0,
  ])
  const count = allocated.length
  return confirmLeaving({
    isHere,
    title: t('people.carer.archive question'),
    action: t('people.carer.archive'),
    released: [
      count && t('people.carer.visits released', { count }),
      // Another back end may leave working times as they are.
      isPropertyEnabled(EPropertyKnowsContract) && t('people.carer.working times end'),
      unreported && t('people.carer.shifts unreported', { count: unreported }),
    ]
      .filter(Boolean)
      .join(' '),
    begun,
    nameOf: nameOfClient,
  })
}

const NurseEditor = observer(function NurseEditor({ carer, firstTab }: { carer: Nurse; firstTab?: string }) {
  const [form] = useState(
    () =>
      new Form(carer, {
        send,
        refusedFields: { 3001: 'username', 2026: 'password', 2017: 'password', 2018: 'password' },
        longest: customLimits('nurseCustom1Model'),
      }),
  )
  const place = useAddressPlace(form, 'homeAddress')
  const page = `people/carers/${carer.id}`
  const name = carer.getFullName()

  async function save() {
    const isHere = hashHistory.watch()
    await place.settle()
    const isLeaving = !form.draft.isNew() && form.isChanged('enabled') && !form.get('enabled')
    if (isLeaving && !form.draft.validate() && !(await confirmArchiving(carer, isHere))) return false
    form.draft.releaseAllocatedVisits = isLeaving
    try {
      return await form.save()
    } finally {
      form.draft.releaseAllocatedVisits = false
    }
  }

  function leave(isDone: boolean) {
    vl.nurseCollection?.add(carer.toJSON(), { merge: true, fromBackend: true })
    vl.nurseCollection?.sort()
    vl.teamCollection?.markFetchingRequired()
    showSuccess(t('general.save successful'))
    if (isDone) hashHistory.back()
  }

  return (
    <RecordEditor
      form={form}
      tabs={nurseTabs(form, place)}
      firstTab={firstTab}
      onTab={(tab) => carer.id && hashHistory.navigate(`${page}/view/${tab}`, { replace: true })}
      title={name || t('nav.addCarer')}
      picture={<PictureButton kind="nurses" record={carer} />}
      trail={[
        { label: t('nav.people'), to: '#people' },
        { label: t('people.carers'), to: '#people/carers' },
        ...(carer.id ? [{ label: name, to: `#${page}` }] : []),
      ]}
      onSave={save}
      onSaved={leave}
      onCancel={() => void leaveEditor()}
    />
  )
})

export default NurseEdit
