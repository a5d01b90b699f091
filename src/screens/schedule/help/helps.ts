import type { TextKey } from '../../../common/texts'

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
