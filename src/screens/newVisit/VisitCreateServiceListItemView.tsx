import { ActionIcon } from '@mantine/core'
import { IconX } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { t } from '../../common/texts'
import type { Service } from '../../model/service/Service'
import { ServiceIcon } from '../day'
import classes from './VisitCreateNurseView.module.css'

export const VisitCreateServiceListItemView = observer(function VisitCreateServiceListItemView({
  service,
  onRemove,
}: {
  service: Service
  onRemove: () => void
}) {
  const name = service.getLocalizedName()
  return (
    <div className={classes.service}>
      <ServiceIcon service={service} />
      <span>{name}</span>
      <ActionIcon aria-label={`${t('functions.remove')}: ${name}`} onClick={onRemove}>
        <IconX />
      </ActionIcon>
    </div>
  )
})
