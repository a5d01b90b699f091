import { useForceUpdate } from '@mantine/hooks'
import { getTimestampAgeSmart, type Instant } from '../common/dates'
import { useRefresh } from './useRefresh'

/** "5 minutes ago", which grows while the page stays open; nothing without a time. */
export function useAge(time: Instant | string | null | undefined) {
  useRefresh(useForceUpdate())
  return time == null ? '' : getTimestampAgeSmart(new Date(time))
}
