import { Center, Loader, Skeleton, Stack, Text } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { errorLines } from '../common/errors'
import { RequestError } from '../common/http'
import { t } from '../common/texts'
import { AlertArea } from './AlertArea'
import { RetryButton } from './RetryButton'
import type { Loaded } from './useLoaded'

interface LoadableProps<T> {
  of: Loaded<T>
  children: (data: T) => ReactNode
  /** Says what couldn't be loaded. It shows above the reason, which may be a proxy's "Bad Gateway". */
  failure?: string
  /** Shown during the first load: `<SkeletonRows />` for a list, a spinner by default. */
  loading?: ReactNode
  isEmpty?: (data: T) => boolean
  /** Shown when there is nothing to list: `<Empty>` with one plain sentence and a button that adds the first entry. */
  empty?: ReactNode
}

/** Shows data in each of its four states: loading, failed, loaded, empty. */
export const Loadable = observer(function Loadable<T>({
  of: { data, isLoading, error, reload },
  children,
  failure = error instanceof RequestError ? t('general.could not fetch data') : undefined,
  loading = <Spinner />,
  isEmpty,
  empty,
}: LoadableProps<T>) {
  if (data === undefined && isLoading) return loading
  return (
    <>
      {error !== undefined && (
        <AlertArea button={<RetryButton onClick={reload} />}>
          {[...(failure ? [failure] : []), ...errorLines(error)]}
        </AlertArea>
      )}
      {data !== undefined && (isEmpty?.(data) ? empty : children(data))}
    </>
  )
})

export const Spinner = observer(function Spinner() {
  return (
    <Center p="xl">
      <Loader role="status" aria-label={t('general.loading')} />
    </Center>
  )
})

/** Grey placeholders in the shape of a list's rows. */
export const SkeletonRows = observer(function SkeletonRows({
  count = 5,
  height = 34,
}: {
  count?: number
  height?: number
}) {
  return (
    <Stack gap={1} role="status" aria-label={t('general.loading')}>
      {Array.from({ length: count }, (_, index) => (
        <Skeleton key={index} height={height} radius={0} />
      ))}
    </Stack>
  )
})

/** A plain sentence in the middle of an empty area, with a button that fills it. */
export const Empty = observer(function Empty({
  children,
  button,
}: {
  children: ReactNode
  button?: ReactNode
}) {
  return (
    <Stack align="center" gap="md" p="xl">
      <Text c="dimmed" ta="center">
        {children}
      </Text>
      {button}
    </Stack>
  )
})
