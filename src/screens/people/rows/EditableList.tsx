import { ActionIcon, Anchor, Button, Text, Tooltip } from '@mantine/core'
import { IconPencil, IconPlus } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useState, type ReactNode } from 'react'
import { t } from '../../../common/texts'
import { RemoveButton } from './RemoveButton'
import classes from './rows.module.css'

interface EditableListProps<Row> {
  rows: readonly Row[]
  nameOf: (row: Row) => string
  /** Shown beside the name. */
  textOf: (row: Row) => string
  /** Marks anything unusual. */
  signOf?: (row: Row) => ReactNode
  /** Shown if there are no rows. */
  empty: string
  add: string
  /** The dialog for a row, or for a new one. */
  editor: (row: Row | undefined, onClose: () => void) => ReactNode
  onRemove: (row: Row) => void
}

/** Replaces the edited row, or adds a new one at the end. */
export const putRow = <Row,>(rows: readonly Row[], edited: Row | undefined, row: Row) =>
  edited ? rows.map((one) => (one === edited ? row : one)) : [...rows, row]

/** A short list that belongs to a person. Each row is edited in a dialog. */
export const EditableList = observer(function EditableList<Row extends { id?: number | null }>({
  rows,
  nameOf,
  textOf,
  signOf,
  empty,
  add,
  editor,
  onRemove,
}: EditableListProps<Row>) {
  const [edited, setEdited] = useState<Row | 'new' | null>(null)
  return (
    <div className={classes.list}>
      {!rows.length && <Text c="dimmed">{empty}</Text>}
      {rows.map((row, place) => (
        <div key={row.id ?? `new ${place}`} className={classes.row}>
          <Anchor component="button" type="button" className={classes.name} onClick={() => setEdited(row)}>
            {nameOf(row)}
          </Anchor>
          <Text className={classes.rest}>{textOf(row)}</Text>
          {signOf?.(row)}
          <Tooltip label={t('functions.edit')}>
            <ActionIcon aria-label={`${t('functions.edit')}: ${nameOf(row)}`} onClick={() => setEdited(row)}>
              <IconPencil size={18} />
            </ActionIcon>
          </Tooltip>
          <RemoveButton name={nameOf(row)} onClick={() => onRemove(row)} />
        </div>
      ))}
      <Button
        variant="default"
        className={classes.add}
        leftSection={<IconPlus size={18} />}
        onClick={() => setEdited('new')}
      >
        {add}
      </Button>
      {edited && editor(edited === 'new' ? undefined : edited, () => setEdited(null))}
    </div>
  )
})
