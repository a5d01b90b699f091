/** Settings of a build, given as environment variables to it. Without them the app is whole, but for what they name. */
interface ImportMetaEnv {
  /** Below it lie the organisations' back ends, reached on the phone by their company codes. */
  readonly VITE_TENANT_BACKEND_DOMAIN?: string
  /** "true" allows back ends without encryption on other machines, for trying out. */
  readonly VITE_ALLOW_PLAIN_HTTP?: string

  /** Hosts with a manager and a mobile API of their own; the roots follow. A path lies below the back end in force. */
  readonly VITE_DEVELOPMENT_DOMAIN?: string
  readonly VITE_ORGANISATION_HOST?: string
  readonly VITE_ORGANISATION_TEST_HOST?: string
  readonly VITE_MANAGER_API_DEFAULT?: string
  readonly VITE_MANAGER_API_DEVELOPMENT?: string
  readonly VITE_MANAGER_API_ORGANISATION?: string
  readonly VITE_MANAGER_API_ORGANISATION_TEST?: string
  readonly VITE_MOBILE_API_DEFAULT?: string
  readonly VITE_MOBILE_API_DEVELOPMENT?: string
  readonly VITE_MOBILE_API_ORGANISATION?: string
  readonly VITE_MOBILE_API_ORGANISATION_TEST?: string

  /** Outside services: an address switches each on. */
  readonly VITE_CRASH_REPORTS?: string
  readonly VITE_USAGE?: string
  /** Hears of each look into a visit's change log. */
  readonly VITE_USAGE_RECORDS?: string
  readonly VITE_HELP_CENTRE?: string
  readonly VITE_REMOTE_LOG?: string
  readonly VITE_GEOCODER?: string
  /** The feeds of the sensors in clients' homes, and the key for them. */
  readonly VITE_SENSOR_DATA?: string
  readonly VITE_SENSOR_DATA_KEY?: string
  readonly VITE_MAPS?: string
  readonly VITE_APPLE_MAPS?: string
  /** The pictures of the ground of maps: "https://tiles.example.org/{z}/{x}/{y}.png"; without it the ground is empty. */
  readonly VITE_MAP_TILES?: string
  readonly VITE_MAP_CREDIT?: string

  /** Pages that the app links to. */
  readonly VITE_SUPPORT_SITE_FI?: string
  readonly VITE_SUPPORT_SITE_EN?: string
  readonly VITE_MOBILE_LOGIN_HELP_FI?: string
  readonly VITE_MOBILE_LOGIN_HELP_EN?: string
  readonly VITE_STORE_ANDROID?: string
  readonly VITE_STORE_IOS?: string
  readonly VITE_STORE_WINDOWS?: string
}
