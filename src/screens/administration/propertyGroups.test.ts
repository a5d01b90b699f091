import { expect, it } from 'vitest'
import * as constants from '../../common/propertyNames'
import texts from '../../common/texts/properties'
import { propertyGroups } from './propertyGroups'

/** The organisation sets neither users' preferences nor what the back end says about itself. */
const isSet = (constant: string) =>
  !constant.startsWith('EUserProperty') && constant !== 'EPropertyKnowsContract'

it('offers every property of the organisation exactly once', () => {
  const offered: string[] = propertyGroups.flatMap(({ properties }) => properties.map(({ name }) => name))
  const read = Object.entries(constants).flatMap(([constant, name]) => (isSet(constant) ? [name] : []))
  expect({
    'can never be set': [...new Set([...read, ...Object.keys(texts)])].filter(
      (name) => !offered.includes(name),
    ),
    'stands there twice': offered.filter((name, place) => offered.indexOf(name) !== place),
  }).toEqual({ 'can never be set': [], 'stands there twice': [] })
})
