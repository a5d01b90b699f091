import { Button, Text } from '@mantine/core'
import { IconPlus } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { isAdministrator } from '../../common/signedIn'
import { t } from '../../common/texts'
import { CareplanRow } from '../../model/careplan/CareplanRow'
import { CarePlanTemplate } from '../../model/careplan/CarePlanTemplate'
import type { ServiceCollection } from '../../model/service/ServiceCollection'
import { Form, FormPage } from '../../ui/form'
import { Loadable } from '../../ui/Loadable'
import { clearAll, showSuccess } from '../../ui/toasts'
import { useLoaded } from '../../ui/useLoaded'
import { useShared } from '../../ui/useShared'
import classes from './careplan.module.css'
import { PlanRows, showWhatHolds } from './PlanRows'
import { getPath, type RowsForm } from './rowPaths'

/** Edits the categories with which every client's plan starts. */
export const CarePlanTemplateEditor = observer(function CarePlanTemplateEditor() {
  const template = useLoaded('template', () => new CarePlanTemplate().fetch())
  const services = useShared('serviceCollection')
  const failure = t('clients.careplan.fetch template failed')
  return (
    <Loadable of={services} failure={failure}>
      {([catalogue]) => (
        <Loadable of={template} failure={failure}>
          {(found) => <TemplateForm template={found} services={catalogue} />}
        </Loadable>
      )}
    </Loadable>
  )
})

const TemplateForm = observer(function TemplateForm({
  template,
  services,
}: {
  template: CarePlanTemplate
  services: ServiceCollection
}) {
  const [form] = useState(() => new Form(template))
  const rowsForm = form as unknown as RowsForm
  const mayChange = isAdministrator()
  if (!mayChange)
    return (
      <>
        <Text p="md">{t('clients.careplan.only admins')}</Text>
        <PlanRows form={rowsForm} services={services} isReadOnly />
      </>
    )

  function addRow() {
    const rows = form.get('rows')
    form.set('rows', [...rows, { ...new CareplanRow().toJSON(), category: '' }])
    requestAnimationFrame(() =>
      document.querySelector<HTMLInputElement>(`[data-path="${getPath(rows.length, 'category')}"]`)?.focus(),
    )
  }

  async function save() {
    clearAll()
    if (!(await form.save())) {
      showWhatHolds(rowsForm)
      return false
    }
    showSuccess(t('general.save successful'))
    return true
  }

  return (
    <fieldset className={classes.editor} disabled={form.isSaving}>
      <FormPage form={rowsForm} onSave={save}>
        <PlanRows form={rowsForm} services={services} />
        <div className={classes.add}>
          <Button variant="default" leftSection={<IconPlus size={18} />} onClick={addRow}>
            {t('clients.careplan.add new row')}
          </Button>
        </div>
      </FormPage>
    </fieldset>
  )
})
