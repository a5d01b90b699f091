import { Table, UnstyledButton } from '@mantine/core'
import { IconArrowDown, IconArrowUp } from '@tabler/icons-react'
import { useElementSize, useMergedRef } from '@mantine/hooks'
import { useVirtualizer, useWindowVirtualizer } from '@tanstack/react-virtual'
import { observer } from 'mobx-react-lite'
import { useEffect, useLayoutEffect, useMemo, useRef, useState, type ReactNode, type RefObject } from 'react'
import { flushSync } from 'react-dom'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import { Empty, Loadable, SkeletonRows } from '../Loadable'
import type { Loaded } from '../useLoaded'
import classes from './DataTable.module.css'
import { findRows, getUniqueKeys, sortRows, type Column, type Order } from './rows'

interface DataTableProps<Row> {
  /** The rows, or what loads them. */
  of: Loaded<readonly Row[]> | readonly Row[]
  /** Says what couldn't be loaded. It shows above the reason. */
  failure?: string
  columns: readonly Column<Row>[]
  keyOf: (row: Row) => string | number
  /** Shows only rows that contain these words. */
  search?: string
  /** The order until the user picks another one. By default the rows stay as they come. */
  order?: Order
  /** The order on paper, as long as no other order is in force. */
  paperOrder?: Order
  /** Opens a row. The first column becomes a button that does the same. */
  onRowClick?: (row: Row) => void
  /** The address that a row leads to: "#people/clients/7". The first column becomes the link. */
  linkOf?: (row: Row) => string
  /** Shown if there are no rows, with a way to add some. */
  empty?: ReactNode
  /** Totals below the rows: a text for each column. */
  totals?: Record<string, ReactNode>
}

const rowHeight = 34
/** The minimum width of a text column, in pixels: names in a narrower one are hard to tell apart. */
const textWidth = 140
/** A table with no more rows than this renders all of them. */
const manyRows = 150

/** A click on a link or button in a row isn't meant for the row. */
const isForRow = (target: EventTarget) => !(target as Element).closest('a, button')

const isLoaded = <Row,>(of: Loaded<readonly Row[]> | readonly Row[]): of is Loaded<readonly Row[]> =>
  !Array.isArray(of)

/** The table for all lists of records. It sorts, searches, prints every row and renders only the visible ones. */
export const DataTable = observer(function DataTable<Row>({ of, failure, ...table }: DataTableProps<Row>) {
  if (!isLoaded(of)) return <Rows rows={of} {...table} />
  return (
    <Loadable of={of} failure={failure} loading={<SkeletonRows count={8} height={rowHeight} />}>
      {(rows) => <Rows rows={rows} {...table} />}
    </Loadable>
  )
})

const Rows = observer(function Rows<Row>({
  rows,
  columns,
  keyOf,
  search = '',
  order: firstOrder,
  paperOrder,
  onRowClick,
  linkOf,
  empty,
  totals,
}: Omit<DataTableProps<Row>, 'of' | 'failure'> & { rows: readonly Row[] }) {
  const [order, setOrder] = useState<Order | null>(firstOrder ?? null)
  const isPrinting = usePrinting()
  const inForce = order ?? ((isPrinting && paperOrder) || null)
  const shown = sortRows(findRows(rows, columns, search), columns, inForce)
  const leastWidth = getLeastWidth(columns)
  const { ref: sized, width: room } = useElementSize()
  const frame = useRef<HTMLDivElement>(null)
  const framed = useMergedRef(frame, sized)
  const isNarrow = room > 0 && room < leastWidth * getLetterSize()
  useLayoutEffect(() => {
    const { current } = frame
    if (!isNarrow || !current) return
    current.style.setProperty('--top', `${current.getBoundingClientRect().top + window.scrollY}px`)
  }, [isNarrow, rows])
  const body = useRef<HTMLTableSectionElement>(null)
  const { first, last } = useVisible(shown.length, body, isNarrow ? frame : null, isPrinting)
  const visible = shown.slice(first, last)
  const keys = getUniqueKeys(visible, keyOf)

  function sortBy(column: string) {
    setOrder((last) => ({ column, isDescending: last?.column === column && !last.isDescending }))
  }

  const open = linkOf ? (row: Row) => void vl.router?.navigate(linkOf(row), { trigger: true }) : onRowClick

  if (!rows.length) return empty ?? <Empty>{t('general.nothing to show')}</Empty>
  return (
    <div ref={framed} className={`${classes.frame} printBroad`} data-narrow={isNarrow || undefined}>
      <Table
        className={classes.table}
        data-phone={vl.phoneApp || undefined}
        miw={leastWidth}
        highlightOnHover={Boolean(open)}
        aria-rowcount={shown.length + 1}
      >
        <Table.Thead className={classes.head}>
          <Table.Tr>
            {columns.map(({ name, label, isNumber, isFixed, width }) => {
              const isSorted = order?.column === name
              const sorting = isSorted ? (order.isDescending ? 'descending' : 'ascending') : undefined
              return (
                <Table.Th key={name} w={width} data-number={isNumber || undefined} aria-sort={sorting}>
                  {isFixed ? (
                    label
                  ) : (
                    <UnstyledButton className={classes.sort} onClick={() => sortBy(name)}>
                      {label}
                      {isSorted &&
                        (order.isDescending ? <IconArrowDown size={16} /> : <IconArrowUp size={16} />)}
                    </UnstyledButton>
                  )}
                </Table.Th>
              )
            })}
          </Table.Tr>
        </Table.Thead>
        <Table.Tbody ref={body}>
          {first > 0 && <Gap rows={first} columns={columns.length} />}
          {visible.map((row, index) => (
            <Table.Tr
              key={keys[index]}
              aria-rowindex={first + index + 2}
              onClick={open && (({ target }) => isForRow(target) && open(row))}
              data-can-open={open ? true : undefined}
            >
              {columns.map((column, place) => (
                <Cell
                  key={column.name}
                  column={column}
                  row={row}
                  link={place === 0 ? linkOf?.(row) : undefined}
                  onOpen={place === 0 ? open : undefined}
                />
              ))}
            </Table.Tr>
          ))}
          {last < shown.length && <Gap rows={shown.length - last} columns={columns.length} />}
          {!shown.length && (
            <Table.Tr>
              <Table.Td colSpan={columns.length}>
                <Empty>{t('clients.no results')}</Empty>
              </Table.Td>
            </Table.Tr>
          )}
        </Table.Tbody>
        {totals && (
          <Table.Tfoot className={classes.foot}>
            <Table.Tr>
              {columns.map(({ name, isNumber }) => (
                <Table.Td key={name} data-number={isNumber || undefined}>
                  {totals[name]}
                </Table.Td>
              ))}
            </Table.Tr>
          </Table.Tfoot>
        )}
      </Table>
    </div>
  )
})

/** With less room, the table scrolls sideways. A phone shows all columns and wraps their text instead. */
const getLeastWidth = (columns: readonly Column<any>[]) =>
  vl.phoneApp
    ? 0
    : columns.reduce(
        (sum, { width, minWidth = textWidth }) => sum + (typeof width === 'number' ? width : minWidth),
        0,
      )

/** Columns grow with the font size that the user has set in the browser. */
const getLetterSize = () => Number.parseFloat(getComputedStyle(document.documentElement).fontSize) / 16

interface CellProps<Row> {
  column: Column<Row>
  row: Row
  link?: string
  onOpen?: (row: Row) => void
}

const Cell = observer(function Cell<Row>({ column, row, link, onOpen }: CellProps<Row>) {
  const value = column.value(row)
  const content = column.show ? column.show(row) : value
  const text = typeof content === 'string' ? content : typeof value === 'string' ? value : undefined
  return (
    <Table.Td
      data-number={column.isNumber || undefined}
      data-whole={typeof column.width === 'number' || undefined}
      title={text}
    >
      {link ? (
        <a href={link} className={classes.open}>
          {content || '-'}
        </a>
      ) : onOpen ? (
        <UnstyledButton className={classes.open} onClick={() => onOpen(row)}>
          {content || '-'}
        </UnstyledButton>
      ) : (
        content
      )}
    </Table.Td>
  )
})

/** Takes up the space of rows that aren't rendered. */
const Gap = ({ rows, columns }: { rows: number; columns: number }) => (
  <Table.Tr aria-hidden className={classes.gap}>
    <Table.Td colSpan={columns} h={rows * rowHeight} />
  </Table.Tr>
)

function usePrinting() {
  const [isPrinting, setPrinting] = useState(false)
  useEffect(() => {
    const print = () => flushSync(() => setPrinting(true))
    const leave = () => setPrinting(false)
    window.addEventListener('beforeprint', print)
    window.addEventListener('afterprint', leave)
    return () => {
      window.removeEventListener('beforeprint', print)
      window.removeEventListener('afterprint', leave)
    }
  }, [])
  return isPrinting
}

/** The rows of a long table that have to be rendered, in the window or a scrolling frame. On paper it is all of them. */
function useVisible(
  count: number,
  body: RefObject<HTMLElement | null>,
  frame: RefObject<HTMLElement | null> | null,
  isPrinting: boolean,
) {
  const [top, setTop] = useState(0)
  const isLong = count > manyRows
  const common = { count, estimateSize: () => rowHeight, overscan: 12 }
  // oxlint-disable react/incompatible-library -- it matters to a compiler that this project doesn't use
  const inWindow = useWindowVirtualizer({ ...common, enabled: isLong && !frame, scrollMargin: top })
  const inFrame = useVirtualizer({
    ...common,
    enabled: isLong && frame !== null,
    getScrollElement: () => frame?.current ?? null,
  })
  // oxlint-enable react/incompatible-library
  useLayoutEffect(() => {
    if (isLong && body.current) setTop(body.current.getBoundingClientRect().top + window.scrollY)
  }, [isLong, body])
  const items = (frame ? inFrame : inWindow).getVirtualItems()
  return useMemo(() => {
    if (!isLong || isPrinting) return { first: 0, last: count }
    return { first: items[0]?.index ?? 0, last: (items.at(-1)?.index ?? -1) + 1 }
  }, [isLong, isPrinting, count, items])
}
