import dayjs from 'dayjs'
import { now } from '../../common/clock'
import { getPropertyIntValue, isPropertyEnabled } from '../../common/properties'
import { getUserSettings } from '../../model/sharedData'
import { EUserFeedbackDisabled, EUserFeedbackFrequencyDays } from '../../common/propertyNames'

const lastFeedback = 'userdata.lastFeedback'
/** Somebody new first gets to know the system. */
const daysBeforeFirst = 10

async function store(moment: dayjs.Dayjs) {
  const preferences = await getUserSettings()
  await preferences.store(lastFeedback, 'timestamp', moment.toISOString())
}

/** Whether the user is to be asked for feedback again. */
export async function isSurveyDue() {
  if (isPropertyEnabled(EUserFeedbackDisabled)) return false
  const preferences = await getUserSettings()
  const limit = dayjs(now()).subtract(getPropertyIntValue(EUserFeedbackFrequencyDays) ?? 0, 'day')
  const known = preferences.findByName(lastFeedback)
  if (known) return limit.valueOf() >= dayjs(known.get('value')).valueOf()
  await store(limit.add(daysBeforeFirst, 'day'))
  return false
}

/** The next survey comes that many days after this one. */
export const surveyShown = () => store(dayjs(now()))
