interface AnnouncedFeature {
  /** The organisation's property that switches the feature on. Its name also marks the feature as seen by a user. */
  PROPERTY_NAME: string
  /** Announce the feature only if the property is on. */
  REQUIRE_PROPERTY: boolean
  /** The last part of the address of the feature's page. Once the user has been there, the feature counts as seen. */
  URL: string
  /** The menu entries and buttons that get a dot. */
  PATH_LOCATORS: string[]
  /** The style of each dot. */
  CUSTOM_CSS: React.CSSProperties[]
}

/** New features that the office is told about. */
export const FeatureIndicatorConstants: { PROPERTIES: Record<string, AnnouncedFeature> } = {
  PROPERTIES: {
    SUMMARY_REPORT: {
      PROPERTY_NAME: '',
      REQUIRE_PROPERTY: true,
      URL: '',
      PATH_LOCATORS: ['#', '#'],
      CUSTOM_CSS: [{}, {}],
    },
  },
}
