import { Title } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { Fragment } from 'react'
import { t } from '../../common/texts'
import type { RiskCollection } from '../../model/client/Risk'

interface RisksCollectionViewProps {
  collection: RiskCollection
  /** One line for each risk. */
  compact?: boolean
}

/** The risks from the patient-record system, in its order. */
export const RisksCollectionView = observer(function RisksCollectionView({
  collection,
  compact,
}: RisksCollectionViewProps) {
  return collection.map((risk, index) => {
    const level = risk.getLevel()
    const value = risk.getValue() || null
    return compact ? (
      <div key={index}>
        {t('clients.tabs.risks')} ({t('clients.risks.level')} {level}): {value}
      </div>
    ) : (
      <Fragment key={index}>
        <Title order={3}>{level}</Title>
        <div>{value}</div>
      </Fragment>
    )
  })
})
