import { Breadcrumbs, Tabs, Title } from '@mantine/core'
import {
  IconAlertTriangleFilled,
  IconChevronRight,
  IconExclamationCircle,
  IconInfoCircle,
} from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useEffect, useState, type ReactNode } from 'react'
import { dirtyState } from '../../../common/dirty'
import { hashHistory } from '../../../common/navigation/HashHistory'
import { mayLeave } from '../../../common/navigation/leaving'
import { t } from '../../../common/texts'
import type { Model } from '../../../model/Model'
import { TabRow } from '../../TabRow'
import type { Form } from '../Form'
import { FormPage, type FormPageProps } from '../FormPage'
import { ChangeDot, focusField } from '../FormSummary'
import classes from './editor.module.css'
import { EditorSide } from './EditorSide'
import { fieldsOf, findField, isFieldOf, type Tab } from './fields'
import { Fields } from './Fields'

interface RecordEditorProps<M extends Model<any>> extends Omit<
  FormPageProps,
  'form' | 'fieldOf' | 'children'
> {
  form: Form<M>
  /** The fields that can be edited, as data. */
  tabs: readonly Tab<M['attributes']>[]
  /** The tab that is open at first. */
  firstTab?: string
  /** Called with the tab that the user opens, whose name belongs in the address. */
  onTab?: (name: string) => void
  title: string
  /** Shown before the title. */
  picture?: ReactNode
  /** The pages above this one, with their addresses. */
  trail?: readonly { label: string; to: string }[]
}

/**
 * The page that edits a record, drawn from data: tabs of fields, a list of what has to be fixed, and the Save bar.
 *
 *     <RecordEditor form={form} tabs={[{ name: 'general', label: .., sections: [{ fields: [..] }] }]} ... />
 */
export const RecordEditor = observer(function RecordEditor<M extends Model<any>>({
  form,
  tabs,
  firstTab,
  onTab,
  title,
  picture,
  trail,
  onSave = form.save,
  ...page
}: RecordEditorProps<M>) {
  const [shown, setShown] = useState(firstTab)
  const active = tabs.find(({ name }) => name === shown) ?? tabs[0]!
  const anyForm = form as unknown as Form<Model<any>>

  // In a new record, the first field gets the focus.
  const [first] = useState(() => (form.draft.isNew() ? fieldsOf(active)[0] : undefined))
  useEffect(() => {
    if (first) focusField(first.path)
  }, [first])

  function open(name: string) {
    setShown(name)
    onTab?.(name)
  }

  /** Goes to the field of a path, whichever tab it is on. */
  function reveal(path: string) {
    const found = findField(tabs, path)
    if (!found) return
    if (found.tab !== active) open(found.tab.name)
    focusField(path, found.field.path)
  }

  async function save() {
    const isHere = hashHistory.watch()
    const isSaved = await onSave()
    const inTheWay = [...Object.keys(form.problems), ...form.conflicts.keys()]
    const [first] = tabs
      .flatMap(fieldsOf)
      .flatMap((field) => inTheWay.filter((path) => isFieldOf(path, field)))
    if (!isSaved && first && isHere()) reveal(first)
    return isSaved
  }

  return (
    <FormPage
      form={anyForm}
      fieldOf={(path) => findField(tabs, path)?.field.path ?? path}
      onSave={save}
      {...page}
    >
      <div className={classes.page}>
        {trail && (
          <Breadcrumbs separator={<IconChevronRight size={16} />} className={classes.trail}>
            {trail.map(({ label, to }) => (
              <a key={to} href={to}>
                {label}
              </a>
            ))}
            <span aria-current="page">{t(form.draft.isNew() ? 'general.new' : 'functions.edit')}</span>
          </Breadcrumbs>
        )}
        <div className={classes.columns}>
          <Tabs value={active.name} onChange={(name) => name && open(name)} className={classes.card}>
            <div className={classes.head}>
              {picture}
              <Title order={1} size="h2">
                {title}
              </Title>
            </div>
            {tabs.length > 1 && (
              <TabRow value={active.name} className={classes.tabs}>
                {tabs.map((tab) => (
                  <Tabs.Tab key={tab.name} value={tab.name}>
                    {tab.label}
                    <TabSigns form={anyForm} tab={tab} isOpen={tab === active} />
                  </Tabs.Tab>
                ))}
              </TabRow>
            )}
            <Tabs.Panel value={active.name}>
              {active.sections.map((section, place) => (
                <section key={section.title ?? place} className={classes.section}>
                  {section.title && (
                    <Title order={2} size="h3">
                      {section.title}
                    </Title>
                  )}
                  <Fields form={form} fields={section.fields} />
                </section>
              ))}
            </Tabs.Panel>
          </Tabs>
          <EditorSide form={anyForm} tabs={tabs} active={active} onReveal={reveal} />
        </div>
      </div>
    </FormPage>
  )
})

interface TabSignsProps {
  form: Form<Model<any>>
  tab: Tab<any>
  isOpen: boolean
}

/** The icons of a tab: whether anything on it is changed, refused or missing. */
const TabSigns = observer(function TabSigns({ form, tab, isOpen }: TabSignsProps) {
  const fields = fieldsOf(tab)
  const has = (paths: Iterable<string>) =>
    [...paths].some((path) => fields.some((field) => isFieldOf(path, field)))
  return (
    <span className={classes.signs}>
      {has(form.changes) && <ChangeDot />}
      {has(Object.keys(form.problems)) && (
        <IconExclamationCircle className={classes.refused} aria-label={t('form.to fix')} />
      )}
      {!isOpen && has(form.conflicts.keys()) && (
        <IconInfoCircle className={classes.theirs} aria-label={t('form.colleague changed')} />
      )}
      {has(Object.keys(form.missing)) && (
        <IconAlertTriangleFilled
          className={classes.missing}
          aria-label={t('validation.important field empty')}
        />
      )}
    </span>
  )
})

/** Returns to where the user came from, after asking about unsaved changes. */
export async function leaveEditor() {
  if (!(await mayLeave())) return
  dirtyState.drop()
  hashHistory.back()
}
