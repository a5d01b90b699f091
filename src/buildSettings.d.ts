/** Settings of a build, given as environment variables. All are optional: without one, the app only lacks what it names. */
interface ImportMetaEnv {
  /** The domain of the organisations' back ends, which the phone finds by their company codes. */
  readonly VITE_TENANT_BACKEND_DOMAIN?: string
  /** For trials: "true" allows back ends on other machines without encryption. */
  readonly VITE_ALLOW_PLAIN_HTTP?: string

  /** Hosts with their own manager and mobile API, then the roots of these. A root without a host is below the current back end. */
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

  /** Outside services. Setting an address switches the service on. */
  readonly VITE_CRASH_REPORTS?: string
  readonly VITE_USAGE?: string
  /** Receives a record each time somebody opens a visit's change log. */
  readonly VITE_USAGE_RECORDS?: string
  readonly VITE_HELP_CENTRE?: string
  readonly VITE_REMOTE_LOG?: string
  readonly VITE_GEOCODER?: string
  /** The feeds of the sensors in clients' homes, and the key for them. */
  readonly VITE_SENSOR_DATA?: string
  readonly VITE_SENSOR_DATA_KEY?: string
  readonly VITE_MAPS?: string
  readonly VITE_APPLE_MAPS?: string
  /** The tiles of maps: "https://tiles.example.org/{z}/{x}/{y}.png". Without them maps have an empty background. */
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
