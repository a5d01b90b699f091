import { EUserRoleCarer, EUserRoleContact, EUserRoleEnquiryAdmin } from '../../common/constants'
import { isPropertyEnabled } from '../../common/properties'
import { isLoggedIn } from '../../common/signedIn'
import { vl } from '../../common/vl'
import { getUserPropertyCsvValue, setUserPropertyCsvValue } from '../../model/settings/userProperties'
import { FeatureIndicatorConstants } from './FeatureIndicatorConstants'

const seenList = 'userProperty.feature'
/** An entry without a name announces nothing. */
const features = () =>
  Object.values(FeatureIndicatorConstants.PROPERTIES).filter(({ PROPERTY_NAME }) => PROPERTY_NAME)

/** Carers, contacts and enquiry administrators are told of no features. */
export const isTold = () =>
  isLoggedIn() && ![EUserRoleCarer, EUserRoleContact, EUserRoleEnquiryAdmin].includes(vl.userRole ?? '')

/** The style of the dot at a place; null when the user has seen what is new there. */
export function getDotStyle(place: string) {
  const seen = getUserPropertyCsvValue(seenList)
  const feature = features().find(
    ({ PROPERTY_NAME, REQUIRE_PROPERTY, PATH_LOCATORS }) =>
      PATH_LOCATORS.includes(place) &&
      !seen.includes(PROPERTY_NAME) &&
      (!REQUIRE_PROPERTY || isPropertyEnabled(PROPERTY_NAME)),
  )
  return feature ? (feature.CUSTOM_CSS[feature.PATH_LOCATORS.indexOf(place)] ?? {}) : null
}

/** Told by the router of each page that an office user leaves: its features are new no more. */
export function markFeaturesSeen(address: string) {
  if (!isTold()) return
  const location = address.slice(address.lastIndexOf('/') + 1)
  const seen = getUserPropertyCsvValue(seenList)
  const added = features()
    .filter(({ URL, PROPERTY_NAME }) => URL === location && !seen.includes(PROPERTY_NAME))
    .map(({ PROPERTY_NAME }) => PROPERTY_NAME)
  if (added.length) setUserPropertyCsvValue(seenList, [...seen, ...added])
}
