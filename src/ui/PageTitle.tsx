import { Title, VisuallyHidden } from '@mantine/core'

/** The heading of a page that looks plain enough without: read aloud, it says where one is. */
export const PageTitle = ({ children }: { children: string }) => (
  <Title order={1}>
    <VisuallyHidden>{children}</VisuallyHidden>
  </Title>
)
