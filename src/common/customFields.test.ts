import { expect, test } from 'vitest'
import { setTenantSettings } from './tenantSettings.fixture'
import { createCustom1Validators, getCustomFields } from './customFields'

test('only labelled parts of required fields are checked, as the definition in the first language says', () => {
  setTenantSettings({
    nurseCustom1Model: [
      { key: 'licence', required: true, c1: 'Number', c2: '', t1: 'Remarks' },
      { key: 'licence', required: false, c1: 'Numero' },
      { key: 'car', required: false, c1: 'Plate' },
      { key: 'car', required: true, c1: 'Kilpi' },
    ],
    clientCustom1Model: [{ key: 'diet', required: true, c1: 'Diet' }],
  })
  const validators = createCustom1Validators({}, 'nurseCustom1Model')
  expect(Object.keys(validators)).toEqual(['custom1.licence.c1', 'custom1.licence.t1'])
  expect(Object.keys(createCustom1Validators({}, 'clientCustom1Model'))).toEqual(['custom1.diet.c1'])
})

test('a part that only one language names is there in all', () => {
  setTenantSettings({
    nurseCustom1Model: [
      { key: 'car', required: true, c1: '', uiPlacement: 'mobile' },
      { key: 'car', required: true, c1: 'Rekisteritunnus', uiPlacement: 'mobile' },
      { key: 'badge', required: false, c2: 'Colour', uiPlacement: 'mobile' },
    ],
  })
  expect(getCustomFields('nurseCustom1Model', 'mobile')).toEqual([
    { key: 'car', required: true, parts: ['c1'] },
    { key: 'badge', required: false, parts: ['c2'] },
  ])
})

test('a field shows only in the places that the organisation has chosen', () => {
  setTenantSettings({
    nurseCustom1Model: [
      { key: 'car', required: true, c1: 'Plate', uiPlacement: 'office,mobile' },
      { key: 'locker', required: true, c1: 'Number', uiPlacement: 'office' },
      { key: 'badge', required: true, c1: 'Number', uiPlacement: 'office, mobile' },
    ],
  })
  expect(getCustomFields('nurseCustom1Model', 'mobile').map(({ key }) => key)).toEqual(['car'])
  expect(Object.keys(createCustom1Validators({}, 'nurseCustom1Model', 'mobile'))).toEqual(['custom1.car.c1'])
})
