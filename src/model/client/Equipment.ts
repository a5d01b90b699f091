import { LocalizableItem } from '../LocalizableItem'

export class Equipment extends LocalizableItem {}
