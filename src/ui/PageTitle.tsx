import { Title, VisuallyHidden } from '@mantine/core'

/** A heading for screen readers only, on a page that needs no visible one. */
export const PageTitle = ({ children }: { children: string }) => (
  <Title order={1}>
    <VisuallyHidden>{children}</VisuallyHidden>
  </Title>
)
