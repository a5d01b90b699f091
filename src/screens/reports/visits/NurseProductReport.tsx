import { reportScreen } from '../frame'
import { ProductLines, type ProductReportProps } from './ProductLines'

declare module '../../../common/screenProps' {
  interface ScreenProps {
    nurseProductReport: ProductReportProps
  }
}

const NurseProductReport = reportScreen(function NurseProductReport(props: ProductReportProps) {
  return <ProductLines by="carer" {...props} />
})

export default NurseProductReport
