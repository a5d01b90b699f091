export { TimeChart, type TimeChartProps, type TimeSeries } from './TimeChart'
