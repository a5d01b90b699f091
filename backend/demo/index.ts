import type { Backend } from '../backend'
import { emptySettings } from '../resources/settings'
import { emptyUser } from '../people'
import { secretDigest } from '../secret'
import { addStartingLists } from '../startingLists'
import { demoCatalogues } from './catalogues'
import { demoPeople } from './people'
import { continueDemo, seedDemo } from './seed'
import { demoSettings, whereaboutsOf } from './settings'

/** Without these, nobody could work out a month's bills or pay. */
const switchedOn = [
  'enableVisitSummaryReport',
  'enableProductReport',
  'visitCancellingEnabled',
  'mobileShowWorkShiftRowsInVisitList',
  'mobileReportTravelTime',
  'mobileShowTravelReports',
]

/** An organisation with nobody but its administrator. */
function emptyOrganisation({ store, organisation, people, settings, now }: Backend) {
  if (!settings.adminPassword)
    throw new Error('An empty organisation needs ADMIN_PASSWORD for its account "super".')
  const properties = switchedOn.map((name) => ({ name, type: 'boolean', value: 'true' }))
  const whereabouts = whereaboutsOf(settings)
  organisation.save({ ...emptySettings(now()), ...whereabouts, properties })
  addStartingLists(store, whereabouts.country, now())
  people.save({
    role: 'ROLE_SUPERADMIN',
    username: 'super',
    secret: secretDigest(settings.adminPassword),
    expired: false,
    person: { ...emptyUser(), username: 'super', firstnames: 'Super', lastname: 'User' },
  })
}

/** Fills a new data file. At a later start, fills the days since the last one. */
export function prepareOrganisation(backend: Backend) {
  if (backend.organisation.exists) {
    backend.store.skipIds()
    return continueDemo(backend)
  }
  if (!backend.settings.demo) return emptyOrganisation(backend)
  demoSettings(backend)
  demoCatalogues(backend)
  demoPeople(backend)
  seedDemo(backend)
}
