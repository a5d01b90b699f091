import { useForceUpdate } from '@mantine/hooks'
import { getTimestampAgeSmart, type Instant } from '../common/dates'
import { useRefresh } from './useRefresh'

/** "5 minutes ago", kept up to date while the page is open. Empty without a time. */
export function useAge(time: Instant | string | null | undefined) {
  useRefresh(useForceUpdate())
  return time == null ? '' : getTimestampAgeSmart(new Date(time))
}
