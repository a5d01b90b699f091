import { ELanguageFI } from './constants'
import { language } from './texts'

type Name = string | null | undefined

/** Of a thing named in Finnish and English the name in the present language, else the other one. */
export const localizedName = (finnish: Name, english: Name): Name =>
  language() === ELanguageFI ? finnish || english : english || finnish
