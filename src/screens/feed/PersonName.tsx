import { Anchor } from '@mantine/core'
import type { ReactNode } from 'react'

/** Leads to the person's page where the reader may go there. */
export const PersonName = ({ page, children }: { page?: string; children: ReactNode }) =>
  page ? (
    <Anchor href={page} fw={650} inherit>
      {children}
    </Anchor>
  ) : (
    <strong>{children}</strong>
  )
