import { reportScreen } from '../frame'
import { ProductLines, type ProductReportProps } from './ProductLines'

declare module '../../../common/screenProps' {
  interface ScreenProps {
    productReport: ProductReportProps
  }
}

const ProductReport = reportScreen(function ProductReport(props: ProductReportProps) {
  return <ProductLines by="client" {...props} />
})

export default ProductReport
