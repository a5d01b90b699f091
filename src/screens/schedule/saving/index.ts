export {
  deleteVisit,
  OvertakenError,
  readAfresh,
  readVisit,
  saveNew,
  saveVisit,
  sendVisit,
  storedMeanwhile,
} from './saveVisit'
