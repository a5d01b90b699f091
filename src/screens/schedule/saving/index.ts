export { takeCarerOff } from './takeCarerOff'
export {
  deleteVisit,
  OvertakenError,
  readAfresh,
  readVisit,
  saveVisit,
  sendVisit,
  storedMeanwhile,
} from './saveVisit'
