export { EModeDuration, EModeTime, Numpad } from './Numpad'
export { NumericKeypad } from './NumericKeypad'
