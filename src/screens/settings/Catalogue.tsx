import { Button, Text } from '@mantine/core'
import { IconPlus } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useState, type ReactNode } from 'react'
import { t } from '../../common/texts'
import type { Model } from '../../model/Model'
import { ask, Dialog } from '../../ui/dialog'
import { Form } from '../../ui/form'
import { useAddressPlace, type AddressPlace } from '../../ui/form/address'
import { Fields, type FieldList } from '../../ui/form/editor'
import { Empty } from '../../ui/Loadable'
import { DataTable, toolsColumn, type Column } from '../../ui/table'
import { useLoaded } from '../../ui/useLoaded'
import { useRefresh } from '../../ui/useRefresh'
import classes from './Catalogue.module.css'
import { mayChangeSettings } from './mayChangeSettings'

type Entry = Model<any>

export interface CatalogueProps<M extends Entry> {
  /** Identifies the list. */
  name: string
  /** The entries that can still be chosen. */
  load: () => Promise<M[]>
  make: () => M
  columns: readonly Column<M>[]
  fields: (form: Form<M>, place: AddressPlace) => FieldList<M['attributes']>
  /** Messages for values that an entry lacks, by path. */
  checks?: (entry: M) => Record<string, string>
  nameOf: (entry: M) => string
  title?: string
  /** What people should know before they change something. */
  info?: string
  add: string
  edit: string
  empty: string
  /** What deleting an entry does. */
  deleteInfo?: string
  /** For entries that have no address of their own. */
  save?: (copy: M) => Promise<unknown>
  remove?: (entry: M) => Promise<unknown>
  /** Tells the other screens. */
  onChanged?: () => unknown
  width?: number
}

/** A list of choices for other screens: a table, with a dialog and a delete button for each entry. */
export const Catalogue = observer(function Catalogue<M extends Entry>(props: CatalogueProps<M>) {
  const { name, load, make, columns, nameOf, title, info, add, empty, deleteInfo, remove, onChanged } = props
  const entries = useLoaded(name, load)
  const [edited, setEdited] = useState<M | null>(null)
  useRefresh(() => edited || entries.reload())
  const mayChange = mayChangeSettings()

  async function tell() {
    entries.reload()
    await onChanged?.()
  }

  const askToRemove = (entry: M) =>
    ask({
      title: t('settings.delete question', { name: nameOf(entry) }),
      text: deleteInfo ?? t('settings.delete info'),
      action: t('functions.delete'),
      isDangerous: true,
      onAction: async () => {
        await (remove ? remove(entry) : entry.destroy({ wait: true }))
        await tell()
      },
    })

  const tools = toolsColumn({ nameOf, onDelete: (entry: M) => void askToRemove(entry) })
  return (
    <section className={classes.list}>
      <Tools title={title} info={info}>
        <Button
          // If a page has several lists, none of them has the main button.
          variant={title ? 'default' : 'filled'}
          leftSection={<IconPlus size={18} />}
          onClick={() => setEdited(make())}
        >
          {add}
        </Button>
      </Tools>
      <DataTable
        of={entries}
        columns={mayChange ? [...columns, tools] : columns}
        keyOf={(entry) => entry.id!}
        order={{ column: columns[0]!.name, isDescending: false }}
        onRowClick={mayChange ? setEdited : undefined}
        empty={<Empty>{empty}</Empty>}
      />
      {edited && <EntryDialog {...props} entry={edited} onSaved={tell} onClose={() => setEdited(null)} />}
    </section>
  )
})

interface ToolsProps {
  title?: string
  info?: string
  children: ReactNode
}

/** The line above a list: a button to add an entry, or why there is none. */
const Tools = observer(function Tools({ title, info, children }: ToolsProps) {
  return (
    <div className={classes.tools}>
      {title && <h2>{title}</h2>}
      {info && <Text size="sm">{info}</Text>}
      {mayChangeSettings() ? children : <Text>{t('settings.only admins')}</Text>}
    </div>
  )
})

interface EntryDialogProps<M extends Entry> extends CatalogueProps<M> {
  entry: M
  onSaved: () => unknown
  onClose: () => void
}

const EntryDialog = observer(function EntryDialog<M extends Entry>({
  entry,
  load,
  fields,
  checks,
  add,
  edit,
  save,
  width,
  onSaved,
  onClose,
}: EntryDialogProps<M>) {
  const [form] = useState(
    () =>
      new Form<M>(entry, {
        read: async () => (await load()).find(({ id }) => id === entry.id)?.toJSON() as M['attributes'],
        send: save,
        checks,
      }),
  )
  const place = useAddressPlace(form, '')
  return (
    <Dialog
      title={entry.isNew() ? add : edit}
      form={form}
      action={t('functions.save')}
      size={width}
      onAction={async () => {
        await place.settle()
        if (!(await form.save())) return false
        await onSaved()
        return true
      }}
      onClose={onClose}
    >
      <Fields form={form} fields={fields(form, place)} />
    </Dialog>
  )
})
