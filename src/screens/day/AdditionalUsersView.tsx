import { IconPhone, IconUser } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { saveErrorLines } from '../../common/errors'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import type { Visit } from '../../model/visit/Visit'
import { AlertArea } from '../../ui/AlertArea'
import { Dialog } from '../../ui/dialog'
import { useShared } from '../../ui/useShared'
import classes from './AdditionalUsersView.module.css'
import { telephoneLink } from './visitDetails'

/** The carers of a visit, the main one first, each with the number to call. */
export const AdditionalUsersView = observer(function AdditionalUsersView({
  visit,
  onClose,
}: {
  visit: Visit
  onClose: () => void
}) {
  const { error } = useShared('userCollection')
  const mainCarer = visit.getCarerId()
  const carers = [...(mainCarer === null ? [] : [mainCarer]), ...visit.getAdditionalUsers()]
  return (
    <Dialog title={t('visits.carers for visit')} onClose={onClose}>
      <ul className={classes.carers}>
        {carers.map((id) => (
          <CarerRow key={id} id={id} isMain={id === mainCarer} />
        ))}
      </ul>
      <AlertArea>{error !== undefined && saveErrorLines(error)}</AlertArea>
    </Dialog>
  )
})

const CarerRow = observer(function CarerRow({ id, isMain }: { id: number; isMain: boolean }) {
  const carer = vl.userCollection?.get(id)
  const number = carer?.get('phonenumbers.phoneMobile')
  return (
    <li className={classes.carer}>
      <IconUser aria-hidden opacity={isMain ? 1 : 0.5} />
      <span className={classes.name}>{carer?.getFullName() ?? t('general.loading')}</span>
      {number ? (
        <a className={classes.call} href={telephoneLink(number)}>
          <IconPhone aria-hidden /> {number}
        </a>
      ) : (
        '-'
      )}
    </li>
  )
})
