import { ELanguageFI } from './constants'
import { language } from './texts'

type Name = string | null | undefined

/** The Finnish or English name, depending on the user's language. If there is none, the other one. */
export const localizedName = (finnish: Name, english: Name): Name =>
  language() === ELanguageFI ? finnish || english : english || finnish
