/** The stacking order of what covers the page, lowest first. Each dialog is above the one that opened it. */
export const layers = {
  /** What is being dragged over the page. */
  dragged: 20_000,
  dialogs: 30_000,
  /** What opens from a field or button: lists, calendars, tooltips. */
  dropdowns: 39_000,
  lockScreen: 40_000,
  toasts: 50_000,
}
