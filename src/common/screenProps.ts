/** A screen that is given nothing. */
export type NoProps = Record<string, never>

/**
 * What each screen is given when it is opened, by its name. The route table gives it, the screen's component takes it.
 * Rooms add theirs beside the component:
 *
 *     declare module '../../common/screenProps' { interface ScreenProps { visitProcess: { id: string } } }
 *
 * What a route gives is required here, also where it may be undefined: an optional one could be misspelled.
 */
export interface ScreenProps {}

export type ScreenName = keyof ScreenProps
