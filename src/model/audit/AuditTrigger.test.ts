import { afterEach, expect, test, vi } from 'vitest'
import { setTenantSettings } from '../../common/tenantSettings.fixture'
import { vl } from '../../common/vl'
import { User } from '../user/User'
import { AuditTrigger } from './AuditTrigger'

afterEach(() => vi.unstubAllGlobals())

test.each([
  ['true ', 'ROLE_CARER', 3, 'PATIENT_CARE'],
  ['1', 'ROLE_MANAGER', 3, 'ADMINISTRATIVE'],
  ['1', 'ROLE_CONTACT', 3, null],
  ['yes', 'ROLE_CARER', 3, null],
  ['true', 'ROLE_CARER', null, null],
])(
  'with the access log set to "%s", a read by %s of client %s is logged as %s',
  async (enableClientAccessLog, userRole, clientId, usage) => {
    const fetch = vi
      .fn<(url: string, options: RequestInit) => Promise<Response>>()
      .mockResolvedValue(Response.json({}))
    vi.stubGlobal('fetch', fetch)
    setTenantSettings({ properties: { enableClientAccessLog } })
    Object.assign(vl, { userRole, user: new User({ id: 7, username: 'carer1' }) })
    AuditTrigger.triggerClientRead(clientId, AuditTrigger.CATEGORY_PATIENT_INFORMATION)
    await vi.waitFor(() => expect(fetch).toHaveBeenCalledTimes(usage ? 1 : 0))
    if (!usage) return
    const [url, { method, body }] = fetch.mock.calls[0]!
    expect([method, url]).toEqual(['POST', expect.stringContaining('api/v1/audit/client')])
    expect(JSON.parse(body as string)).toMatchObject({
      operation: 'READ',
      usage,
      category: 'PATIENT_INFORMATION',
      client: { clientId: 3 },
      user: { userId: 7, username: 'carer1' },
    })
  },
)
