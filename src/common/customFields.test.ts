import { expect, test } from 'vitest'
import { setTenantSettings } from './tenantSettings.fixture'
import { createCustom1Validators, getCustomFields } from './customFields'

test('only the labelled parts of required fields are checked, and the first language decides', () => {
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

test('a field is shown where the organisation has placed it', () => {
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
