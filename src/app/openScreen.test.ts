import { expect, it } from 'vitest'
import { regions, showModal } from '../ui/regions'
import { openScreen } from './openScreen'
import { screens } from './screens'

it('closes the dialogs of the previous screen, but none that was opened while the new one loaded', async () => {
  screens.home = async () => ({ default: () => null })
  showModal('Of the screen before', 'old')
  const opening = openScreen('home')
  showModal('New visit', 'new')
  await opening
  expect(regions.modals.map(({ name }) => name)).toEqual(['new'])
})
