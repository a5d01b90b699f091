import { afterEach, expect, test } from 'vitest'
import { setLanguage } from '../../common/texts'
import { ServiceCollection } from './ServiceCollection'
import type { ServiceElementRecord } from './ServiceRecord'

const element = (id: number, uiLabelEN: string, elementPriority = 0, uiType = 'NUMBER') =>
  ({ id, uiLabelEN, uiLabelFI: '', elementPriority, uiType }) as ServiceElementRecord

const catalogue = () =>
  new ServiceCollection([
    { id: 1, nameEN: 'washing', nameFI: 'Aamupesu', serviceElements: [element(12, '')] },
    {
      id: 2,
      nameEN: 'Blood pressure',
      nameFI: '',
      serviceElements: [
        element(23, 'b'),
        element(22, 'A'),
        element(21, 'z', -1),
        element(24, 's', 1, 'STATUS'),
      ],
    },
  ])

afterEach(() => setLanguage('en-US'))

test('services and their elements are sorted as people read them', () => {
  const services = catalogue()
  expect(services.map((service) => service.getLocalizedName())).toEqual(['Blood pressure', 'washing'])
  expect(services.get(2)!.elements.map(({ id }) => id)).toEqual([21, 22, 23, 24])
  expect(
    services
      .get(2)!
      .getStatusElements()
      .map(({ id }) => id),
  ).toEqual([24])
  setLanguage('fi-FI')
  expect(catalogue().map((service) => service.getLocalizedName())).toEqual(['Aamupesu', 'Blood pressure'])
})

test('an element is only found by its exact id', () => {
  const services = catalogue()
  expect(services.getLocalizedServiceNameWithElement(22)).toBe('Blood pressure - A')
  expect(services.getLocalizedServiceNameWithElement(12)).toBe('washing')
  expect(services.getByElementId('12' as unknown as number)).toBeNull()
  expect(services.getElementById(99)).toBeUndefined()
})
