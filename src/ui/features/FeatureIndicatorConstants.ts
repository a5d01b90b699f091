interface AnnouncedFeature {
  /** The organisation's property that switches the feature on, and its name among those that a user has seen. */
  PROPERTY_NAME: string
  /** Shown only where the property is on. */
  REQUIRE_PROPERTY: boolean
  /** The last part of the address at which the feature counts as seen. */
  URL: string
  /** The places that get a dot. */
  PATH_LOCATORS: string[]
  /** The style of each place's dot. */
  CUSTOM_CSS: React.CSSProperties[]
}

/** New features to which the office's attention is drawn. */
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
