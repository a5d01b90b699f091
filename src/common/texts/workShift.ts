import type { Texts } from './types'

export default {
  title: { en: 'Mileage', fi: 'Työvuoro' },
  'no work shift': { en: 'No work shift', fi: 'Ei työvuoroa' },
  'work shift': { en: 'Work shift', fi: 'Työvuoro' },
  'finish work shift': { en: 'Report mileage', fi: 'Kirjaa työvuoro' },
  'edit work shift': { en: 'Edit mileage', fi: 'Muokkaa työvuoroa' },
  'save work shift': { en: 'Save mileage', fi: 'Tallenna työvuoro' },
  'travel distance': { en: 'Mileage: __distance__', fi: 'Ajomatka: __distance__' },
  'travel time': { en: 'Travel time: __travelTime__', fi: 'Matka-aika: __travelTime__' },
  'travel report input topic': { en: 'Mileage', fi: 'Ajomatka' },
  'travel time input topic': { en: 'Travel time', fi: 'Matka-aika' },
  'travel report additional passengers': { en: 'Additional passengers', fi: 'Muut matkustajat' },
  'travel report notes': { en: 'Notes', fi: 'Lisätiedot' },
  'mileage time start': { en: 'From', fi: 'From' },
  'mileage time end': { en: 'To', fi: 'To' },
  'lunch break': { en: 'Lunch break', fi: 'Ruokatauko' },
} satisfies Texts
