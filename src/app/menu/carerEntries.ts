import {
  IconCalendarWeek,
  IconHome,
  IconMessage,
  IconMessageReport,
  IconPower,
  IconUser,
  IconUsers,
} from '@tabler/icons-react'
import { getPropertyValue, isPropertyEnabled } from '../../common/properties'
import { EPropertyMobileCanTakeVisits, EPropertyMobileShowEmergencyMessage } from '../../common/propertyNames'
import { getCustomLinks, type MenuEntry, type MenuPlace } from './entries'

/** On with any text. */
const hasMessages = () => Boolean(getPropertyValue(EPropertyMobileShowEmergencyMessage))

/** The carer's side menu. */
export const carerEntries: (MenuEntry | MenuPlace)[] = [
  { id: 'visits', label: 'nav.visits', icon: IconHome, to: '' },
  { id: 'messages', label: 'nav.messages', icon: IconMessage, to: 'messages', isOn: hasMessages },
  { id: 'profile', label: 'nav.profile', icon: IconUser, to: 'profile' },
  { id: 'weeklyCalendar', label: 'nav.weeklyCalendar', icon: IconCalendarWeek, to: 'weeklyCalendar' },
  {
    id: 'otherCarersVisits',
    label: 'nav.other carers visits',
    icon: IconUsers,
    to: 'otherCarersVisits',
    isOn: () => isPropertyEnabled(EPropertyMobileCanTakeVisits),
  },
  { id: 'feedback', label: 'nav.feedback', icon: IconMessageReport },
  { id: 'customLinks', isOn: () => getCustomLinks().length > 0 },
  { id: 'logout', label: 'login.logout', icon: IconPower },
  { id: 'emergencyMsg', label: 'nav.emergency message', to: 'emergencyMsg', isOn: hasMessages },
]
