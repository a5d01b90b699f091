import { Button } from '@mantine/core'
import { IconInfoCircle } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { getDateStringFromModel } from '../../common/dates'
import { t } from '../../common/texts'
import classes from './form.module.css'

interface ColleagueNoteProps {
  form: {
    conflicts: { get(path: string): unknown }
    keepMine(path: string): void
    takeTheirs(path: string): void
  }
  path: string
  show?: (value: unknown) => string
}

function textOf(value: unknown) {
  if (typeof value === 'string' && /^\d{4}-\d\d-\d\d$/.test(value)) return getDateStringFromModel(value)
  if (typeof value === 'boolean') return t(value ? 'general.yes' : 'general.no')
  return typeof value === 'string' || typeof value === 'number' ? String(value) : ''
}

/** Shown below a field that a colleague has changed too: the colleague's value, and buttons to choose between the two. */
export const ColleagueNote = observer(function ColleagueNote({
  form,
  path,
  show = textOf,
}: ColleagueNoteProps) {
  const theirs = form.conflicts.get(path)
  return (
    <span className={classes.colleague} role="alert">
      <IconInfoCircle size={18} />
      <span>
        {theirs === undefined ? t('form.colleague deleted') : t('form.colleague changed')}{' '}
        {theirs !== undefined && <strong>{show(theirs) || '-'}</strong>}
        <span className={classes.choice}>
          <Button size="compact-sm" variant="default" onClick={() => form.keepMine(path)}>
            {t('form.keep mine')}
          </Button>
          <Button size="compact-sm" variant="default" onClick={() => form.takeTheirs(path)}>
            {t('form.take theirs')}
          </Button>
        </span>
      </span>
    </span>
  )
})
