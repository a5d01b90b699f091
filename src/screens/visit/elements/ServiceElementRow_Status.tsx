import { IconArrowsExchange, IconExclamationCircle } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { t } from '../../../common/texts'
import {
  EServiceElementStatusValueOk,
  EServiceElementStatusValueProcessing,
} from '../../../model/service/constants'
import { useServiceValue, type ElementRowProps } from './elementRow'
import classes from './elements.module.css'
import { Tick } from './Tick'

const longestText = 500

/** The state of a service in an external system, as the back end reports it. */
export const ServiceElementRow_Status = observer(function ServiceElementRow_Status(props: ElementRowProps) {
  const state = useServiceValue(props)?.getText() ?? ''
  if (!state) return null
  return (
    <div className={`${classes.line} ${classes.state}`}>
      <span className={classes.label}>{props.element.getLocalizedName()}</span>
      {state === EServiceElementStatusValueOk ? (
        <Tick />
      ) : state === EServiceElementStatusValueProcessing ? (
        <span className={classes.processing}>
          <IconArrowsExchange size={22} /> {t('visits.processing')}
        </span>
      ) : (
        <span className={classes.failed}>
          <IconExclamationCircle size={22} /> {state.slice(0, longestText)}
        </span>
      )}
    </div>
  )
})
