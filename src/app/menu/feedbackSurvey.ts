import dayjs from 'dayjs'
import { now } from '../../common/clock'
import { hashHistory } from '../../common/navigation/HashHistory'
import { getPropertyIntValue, isPropertyEnabled } from '../../common/properties'
import { getUserSettings } from '../../model/sharedData'
import { EUserFeedbackDisabled, EUserFeedbackFrequencyDays } from '../../common/propertyNames'

const lastFeedback = 'userdata.lastFeedback'
/** New users first get to know the system. */
const daysBeforeFirst = 10

async function store(moment: dayjs.Dayjs) {
  const preferences = await getUserSettings()
  await preferences.store(lastFeedback, 'timestamp', moment.toISOString())
}

/** Whether the screen prints at once: rosters and care plans do. */
const isForPaper = () => /^(visitroster|print)\//.test(hashHistory.fragment)

/** Whether it is time to ask the user for feedback again. */
export async function isSurveyDue() {
  const days = getPropertyIntValue(EUserFeedbackFrequencyDays) ?? 0
  if (isPropertyEnabled(EUserFeedbackDisabled) || days <= 0 || isForPaper()) return false
  const preferences = await getUserSettings()
  const limit = dayjs(now()).subtract(days, 'day')
  const known = preferences.findByName(lastFeedback)
  if (known) return limit.valueOf() >= dayjs(known.get('value')).valueOf()
  await store(limit.add(daysBeforeFirst, 'day'))
  return false
}

/** Remembers when the survey was shown, because the next one depends on it. */
export const surveyShown = () => store(dayjs(now()))
