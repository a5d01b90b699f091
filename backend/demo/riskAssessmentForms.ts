import type { Hazard } from '../../src/model/client/RiskAssessmentForm'
import { riskAssessmentFormTable } from '../resources/riskAssessmentForms'
import type { Demo } from './Demo'

type Words = [english: string, finnish: string]

const fields: Record<string, Words> = {
  description: ['What can happen', 'Mitä voi tapahtua'],
  measures: ['What we do about it', 'Miten toimimme'],
  equipment: ['Equipment', 'Apuvälineet'],
}

const hazards: {
  name: Words
  rating: Hazard['rating']
  values: Partial<Record<keyof typeof fields, Words>>
}[] = [
  {
    name: ['Moving and handling', 'Siirtymiset'],
    rating: 'HIGH',
    values: {
      description: ['May fall if she gets up too quickly', 'Voi kaatua noustessaan nopeasti'],
      measures: [
        'Let her sit on the edge of the bed for a minute.\nWalk on her left side.',
        'Anna hänen istua hetki sängyn laidalla.\nKävele hänen vasemmalla puolellaan.',
      ],
      equipment: ['Walking frame', 'Rollaattori'],
    },
  },
  {
    name: ['Fire', 'Tulipalo'],
    rating: 'MEDIUM',
    values: {
      description: ['Forgets the cooker', 'Unohtaa lieden päälle'],
      measures: ['Check the cooker before you leave', 'Tarkista liesi ennen lähtöä'],
    },
  },
  {
    name: ['Pets', 'Lemmikit'],
    rating: 'LOW',
    values: { description: ['The cat sleeps on the stairs', 'Kissa makaa portaissa'] },
  },
  { name: ['Medicines', 'Lääkkeet'], rating: null, values: {} },
]

/** Client 1 has a form with four hazards, one of which hasn't been assessed yet. */
export function addRiskAssessmentForms(demo: Demo) {
  const { say, today, backend } = demo
  const day = (offset: number) => new Date(demo.at(today + offset, '10:00')).toISOString()
  const dataSchema = Object.fromEntries(
    Object.entries(fields).map(([key, title], place) => [key, { order: place + 1, title: say(...title) }]),
  )
  riskAssessmentFormTable(backend.store).insert({
    clientId: 1,
    state: 'ACTIVE',
    updatedAt: day(-12),
    hazards: hazards.map(({ name, rating, values }, place) => ({
      _id: `hazard-${place + 1}`,
      name: say(...name),
      createdAt: day(-200 + place),
      rating,
      completedAt: rating && day(-12),
      completedBy: rating && demo.account('manager').id,
      review: rating && day(170),
      dataSchema,
      fieldValues: Object.fromEntries(Object.entries(values).map(([key, words]) => [key, say(...words!)])),
    })),
  })
}
