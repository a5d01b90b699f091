export { markFeaturesSeen } from './announcedFeatures'
export { FeatureDot } from './FeatureDot'
