/** For a screen without props. */
export type NoProps = Record<string, never>

/**
 * The props of each screen, by its name. The route table passes them to the screen's component. Folders above declare
 * theirs next to the component:
 *
 *     declare module '../../common/screenProps' { interface ScreenProps { visitProcess: { id: string } } }
 *
 * What a route passes is required here, even if it may be undefined: nobody would notice a misspelled optional prop.
 */
export interface ScreenProps {}

export type ScreenName = keyof ScreenProps
