export { takeCarerOff } from './takeCarerOff'
export { deleteVisit, readAfresh, readVisit, saveVisit, sendVisit, storedMeanwhile } from './saveVisit'
