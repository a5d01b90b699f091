import { expect, test } from 'vitest'
import { setTenantSettings } from '../../common/tenantSettings.fixture'
import { Client } from '../../model/client/Client'
import type { ClientRecord } from '../../model/client/ClientRecord'
import { getTabsOf } from './tabs'

const optional = ['Diagnosis', 'Risks', 'Laboratory', 'Activity']
const always = ['Feed', 'Schedule', 'Medicines', 'RiskAssessment', 'FileAttachments']
const risk = { level: 1, value: 'Falls' } as never

test.each<[Partial<ClientRecord>, Record<string, string>, string[]]>([
  [{}, {}, []],
  [{ diagnosis: null, risks: [], laboratoryData: {} as never }, { mobileShowClientActivityTab: '' }, []],
  [{ diagnosis: [] }, {}, ['Diagnosis']],
  [{ risks: [risk], laboratoryData: { results: [] } }, {}, ['Risks', 'Laboratory']],
  [{ risks: risk }, { mobileShowClientActivityTab: 'false' }, ['Risks', 'Activity']],
])('a client with %j and the properties %j has the extra tabs %j', (values, properties, further) => {
  setTenantSettings({ properties })
  const ids = getTabsOf(new Client({ id: 1, ...values })).map(({ id }) => id)
  expect(ids.filter((id) => optional.includes(id))).toEqual(further)
  expect(ids).toEqual(expect.arrayContaining(always))
})

test.each([
  ['Feed,Schedule', ['Feed', 'Schedule']],
  [' Feed,feed,feature:feedAlerts,,', []],
  ['Risks', ['Risks']],
])('the list "%s" hides tabs from carers', (hiddenClientFieldsMobile, hidden) => {
  setTenantSettings({ properties: { hiddenClientFieldsMobile } })
  const ids: string[] = getTabsOf(new Client({ id: 1, risks: [risk] })).map(({ id }) => id)
  expect([...always, 'Risks'].filter((id) => !ids.includes(id))).toEqual(hidden)
})
