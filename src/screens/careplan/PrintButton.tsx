import { ActionIcon, Tooltip } from '@mantine/core'
import { IconPrinter } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { t } from '../../common/texts'
import classes from './careplan.module.css'

/** Opens the saved plan in a new tab, where it prints itself. */
export const PrintButton = observer(function PrintButton({
  planId,
  isChanged,
}: {
  planId: number | null
  isChanged: boolean
}) {
  const isSaved = planId !== null && !isChanged
  const label = t(isSaved ? 'clients.careplan.print.print report' : 'clients.careplan.print only saved')
  if (isSaved)
    return (
      <Tooltip label={label}>
        <ActionIcon component="a" href={`#print/careplan/${planId}`} target="_blank" aria-label={label}>
          <IconPrinter />
        </ActionIcon>
      </Tooltip>
    )
  return (
    <>
      <div className={classes.reason} aria-hidden>
        {label}
      </div>
      <ActionIcon data-disabled aria-disabled aria-label={label} onClick={(event) => event.preventDefault()}>
        <IconPrinter />
      </ActionIcon>
    </>
  )
})
