import { hashHistory } from '../../common/navigation/HashHistory'
import { compilePattern } from '../../common/navigation/patterns'

const resetLinks = [compilePattern('rp/new/:key'), compilePattern('rp/:key')]

/** The key of the reset link that has opened the page; null without one. */
export const resetKeyOfAddress = () =>
  resetLinks.map((match) => match(hashHistory.fragment)?.[0]).find(Boolean) ?? null
