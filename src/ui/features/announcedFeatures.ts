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

/** Whether the user is told about new features. Carers, contacts and enquiry administrators aren't. */
export const isTold = () =>
  isLoggedIn() && ![EUserRoleCarer, EUserRoleContact, EUserRoleEnquiryAdmin].includes(vl.userRole ?? '')

/** The style of the dot at a place; null if the user has seen the new feature there. */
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

/** The router calls this for each page that an office user leaves: the features there are no longer new. */
export function markFeaturesSeen(address: string) {
  if (!isTold()) return
  const location = address.slice(address.lastIndexOf('/') + 1)
  const seen = getUserPropertyCsvValue(seenList)
  const added = features()
    .filter(({ URL, PROPERTY_NAME }) => URL === location && !seen.includes(PROPERTY_NAME))
    .map(({ PROPERTY_NAME }) => PROPERTY_NAME)
  if (added.length) setUserPropertyCsvValue(seenList, [...seen, ...added])
}
