import calendar from './calendar'
import charts from './charts'
import clients from './clients'
import comparators from './comparators'
import contacts from './contacts'
import datatables from './datatables'
import daterangepicker from './daterangepicker'
import emergencyMessage from './emergencyMessage'
import errors from './errors'
import form from './form'
import functions from './functions'
import general from './general'
import helper from './helper'
import helperViews from './helperViews'
import history from './history'
import home from './home'
import interfaces from './interfaces'
import interruptions from './interruptions'
import labels from './labels'
import laboratory from './laboratory'
import login from './login'
import lostPass from './lostPass'
import messages from './messages'
import nav from './nav'
import notifications from './notifications'
import nurses from './nurses'
import optimization from './optimization'
import people from './people'
import placeholders from './placeholders'
import properties from './properties'
import quota from './quota'
import reports from './reports'
import rosters from './rosters'
import selectpicker from './selectpicker'
import services from './services'
import session from './session'
import settings from './settings'
import speech from './speech'
import teams from './teams'
import timeAge from './timeAge'
import units from './units'
import users from './users'
import validation from './validation'
import visits from './visits'
import workShift from './workShift'
import type { Texts } from './types'

/** All texts by key. The build gives each page only those that its screens use. */
export const texts = {
  calendar,
  charts,
  clients,
  comparators,
  contacts,
  datatables,
  daterangepicker,
  'emergency message': emergencyMessage,
  errors,
  form,
  functions,
  general,
  helper,
  helperViews,
  history,
  home,
  interfaces,
  interruptions,
  labels,
  laboratory,
  login,
  lostPass,
  messages,
  nav,
  notifications,
  nurses,
  optimization,
  people,
  placeholders,
  properties,
  quota,
  reports,
  rosters,
  selectpicker,
  services,
  session,
  settings,
  speech,
  teams,
  timeAge,
  units,
  users,
  validation,
  visits,
  workShift,
} satisfies Texts
