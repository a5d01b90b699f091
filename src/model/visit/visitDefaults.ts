import { EVisitStatusNotStarted, EVisitTypeVisit } from './constants'
import type {
  AdditionalNurseActivityRecord,
  CancellationRecord,
  TaskTypeRecord,
  VisitLocationRecord,
  VisitRecord,
} from './VisitRecord'

const taskType = (): TaskTypeRecord => ({
  type: EVisitTypeVisit,
  taskName: null,
  visitPlannedLocation: null,
})

export const noCancellation = (): CancellationRecord => ({
  cancellationReason: null,
  cancellationNotes: null,
  cancellationUserId: null,
  cancellationTimestamp: null,
})

export const noLocation = (): VisitLocationRecord => ({
  startLocationLat: 0,
  startLocationLon: 0,
  startLocationAccuracy: 0,
  endLocationLat: 0,
  endLocationLon: 0,
  endLocationAccuracy: 0,
})

/** The activity of an additional carer who hasn't reported anything yet. */
export const activityDefaults = (): AdditionalNurseActivityRecord => ({
  id: null,
  nurseId: null,
  visitId: null,
  status: EVisitStatusNotStarted,
  startTime: null,
  endTime: null,
  billedTime: null,
  revisionUserId: null,
  revisionTimestamp: null,
  isDeleted: false,
})

export const visitDefaults = (): VisitRecord => ({
  id: null,
  plannedStartTime: null,
  plannedEndTime: null,
  actualStartTime: null,
  actualEndTime: null,
  additionalUsers: [],
  measuredStartTime: null,
  measuredEndTime: null,
  status: EVisitStatusNotStarted,
  notes: null,
  actualHourNotes: null,
  description: null,
  visitSlot_id: null,
  nurse_id: null,
  features: null,
  serviceFormId: null,
  services: [],
  taskType: taskType(),
  requiredCompliances: [],
  cancellation: { ...noCancellation(), cancellationNotes: '' },
  visitLocation: noLocation(),
  recurrenceInfo: {
    duration: 30,
    slotStartTime: null,
    slotEndTime: null,
    origSlotStart: null,
    preferredCarerId: null,
    recurrence: {
      id: null,
      slotStartTime: null,
      slotEndTime: null,
      seriesStartTime: null,
      seriesEndTime: null,
      frequency: 'weeks: 1',
      duration: 30,
      description: null,
      clientId: null,
      visitTypeId: null,
      serviceFormId: null,
      requiredUsers: 1,
      services: [],
      requiredCompliances: [],
      taskType: taskType(),
    },
  },
  additionalNurseActivities: [],
})
