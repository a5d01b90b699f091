import { t } from '../../common/texts'
import { showError } from '../../ui/toasts'
import type { RowsForm } from './rowPaths'

/** Says why the rows can't be saved yet, and leads to the first that is in the way. */
export function showWhatHolds(form: RowsForm) {
  const paths = Object.keys(form.problems)
  const isFor = (field: string) => paths.some((path) => path.endsWith(`.${field}`))
  if (isFor('category')) showError([...new Set(Object.values(form.problems))][0])
  else if (isFor('status')) showError(t('clients.careplan.fill all priorities'))
  requestAnimationFrame(() => {
    const first = document.querySelector<HTMLElement>(
      '[data-conflict], [data-duplicate], [aria-invalid="true"]',
    )
    first?.scrollIntoView({ block: 'center' })
    if (first?.matches('input')) first.focus()
  })
}
