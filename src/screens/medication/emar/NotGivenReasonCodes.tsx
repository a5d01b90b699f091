import { Anchor } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { t } from '../../../common/texts'
import type { AdministeredMedicine } from '../../../model/medicine/AdministrationRecord'
import type { ReasonCodeRecord } from '../../../model/settings/SettingsRecord'
import classes from './emar.module.css'
import { getShownCodes } from './notes'

interface NotGivenReasonCodesProps {
  medicines: readonly AdministeredMedicine[]
  notGivenReasonCodes: readonly ReasonCodeRecord[]
  currentDay: Date
}

/** What the codes in the boxes mean. */
export const NotGivenReasonCodes = observer(function NotGivenReasonCodes({
  medicines,
  notGivenReasonCodes,
  currentDay,
}: NotGivenReasonCodesProps) {
  const [mul, ...mulText] = t('clients.emar.mul').split(' ')
  return (
    <section className={classes.section}>
      <h3>
        {t('clients.emar.not given reason codes')}
        <span className="doNotPrint">
          {' '}
          (<Anchor href="#settings/reasoncodes">{t('functions.edit')}</Anchor>)
        </span>
      </h3>
      <ul className={classes.codes}>
        {getShownCodes(notGivenReasonCodes, medicines, currentDay).map(
          ({ id, code, description, deletedAt }) => (
            <li key={id}>
              <strong>{code}</strong> {description}
              {deletedAt && ' (Deleted)'}
            </li>
          ),
        )}
        <li>
          <strong>{mul}</strong> {mulText.join(' ')}
        </li>
      </ul>
    </section>
  )
})
