export { getBilledMinutes, getCountedMinutes, isSettled, type CarerShare } from './billedTime'
export {
  findPrice,
  getCents,
  getTimeTypeHourString,
  getVatCents,
  splitByPrice,
  WEEKDAY_HOLIDAY,
  type LocalClock,
  type PriceTable,
} from './prices'
