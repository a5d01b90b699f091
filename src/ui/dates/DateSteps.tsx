import { ActionIcon } from '@mantine/core'
import { IconChevronLeft, IconChevronRight } from '@tabler/icons-react'
import type { ReactNode } from 'react'
import { t } from '../../common/texts'

interface DateStepsProps {
  onTurn: (direction: -1 | 1) => void
  /** The field between the two arrows. */
  children: ReactNode
}

/** A date field between arrows that lead to the previous and the next period. */
export function DateSteps({ onTurn, children }: DateStepsProps) {
  return (
    <>
      <ActionIcon color="petrol" aria-label={t('functions.prev')} onClick={() => onTurn(-1)}>
        <IconChevronLeft />
      </ActionIcon>
      {children}
      <ActionIcon color="petrol" aria-label={t('functions.next')} onClick={() => onTurn(1)}>
        <IconChevronRight />
      </ActionIcon>
    </>
  )
}
