export { deleteVisit, OvertakenError, readVisit, saveVisit, sendVisit, storedMeanwhile } from './saveVisit'
