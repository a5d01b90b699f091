import { IconPencil, IconTrash } from '@tabler/icons-react'
import type { ReactNode } from 'react'
import { t } from '../../common/texts'
import type { Column } from './rows'
import classes from './toolsColumn.module.css'

interface Tools<Row> {
  nameOf: (row: Row) => string
  /** The address at which a row is edited. */
  editorOf?: (row: Row) => string
  onDelete?: (row: Row) => void
  /** An icon with something important about the row, before its buttons. */
  sign?: (row: Row) => ReactNode
}

/**
 * The last column, with buttons to edit and delete a row. A list draws hundreds of these while the user types, so they
 * are plain elements with the browser's own tooltips.
 */
export const toolsColumn = <Row,>({ nameOf, editorOf, onDelete, sign }: Tools<Row>): Column<Row> => ({
  name: 'tools',
  label: '',
  value: () => null,
  isFixed: true,
  isNumber: true,
  width: sign ? 80 : 60,
  show: (row) => {
    const about = (tool: string) => ({
      className: classes.tool,
      title: tool,
      'aria-label': `${tool}: ${nameOf(row)}`,
    })
    return (
      <span className={`${classes.tools} doNotPrint`}>
        {sign?.(row)}
        {editorOf && (
          <a href={editorOf(row)} {...about(t('functions.edit'))}>
            <IconPencil size={18} />
          </a>
        )}
        {onDelete && (
          <button type="button" onClick={() => onDelete(row)} {...about(t('functions.delete'))}>
            <IconTrash size={18} />
          </button>
        )}
      </span>
    )
  },
})
