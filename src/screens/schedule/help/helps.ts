import type { TextKey } from '../../../common/texts'
import { vl } from '../../../common/vl'

interface Help {
  /** A dialog behind a button, or a few words beside one. */
  form: 'modal' | 'popover'
  title: TextKey
  text: TextKey
}

export const helps = {
  clientCalendar_ui: {
    form: 'modal',
    title: 'helperViews.clientCalendar_ui_title',
    text: 'helperViews.clientCalendar_ui',
  },
  nurseCalendar_ui: {
    form: 'modal',
    title: 'helperViews.nurseCalendar_ui_title',
    text: 'helperViews.nurseCalendar_ui',
  },
  teamButton_helper: {
    form: 'popover',
    title: 'helperViews.peopleView_team_popover_title',
    text: 'helperViews.peopleView_team_popover',
  },
  monthlyReport_serviceValues: {
    form: 'popover',
    title: 'helperViews.monthlyReport_serviceValues_title',
    text: 'helperViews.monthlyReport_serviceValues',
  },
} satisfies Record<string, Help>

export type HelpId = keyof typeof helps

const settingOf = (id: HelpId) => `helper.${id}`

/** Whether the user hasn't seen it yet, on any device. To be asked when the user's settings are there. */
export function isHelpNew(id: HelpId) {
  const seen = vl.userSettingsCollection?.findByName(settingOf(id))?.get('value')
  return seen === undefined || seen === 'false'
}

export async function markHelpSeen(id: HelpId) {
  if (isHelpNew(id)) await vl.userSettingsCollection?.store(settingOf(id), 'helper', 'true')
}
