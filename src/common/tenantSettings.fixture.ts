import { vl } from './vl'

/** Sets the organisation's settings for a test, with its properties by name. */
export function setTenantSettings({
  properties = {},
  ...values
}: {
  properties?: Record<string, string>
  [field: string]: unknown
}) {
  const record: Record<string, unknown> = {
    ...values,
    properties: Object.entries(properties).map(([name, value]) => ({ name, value })),
  }
  Object.assign(vl, { settings: () => ({ get: (name: string) => record[name] }) })
}
