import { observer } from 'mobx-react-lite'
import { TIME_MINUTE } from '../../common/constants'
import { getDateString, getShortTimeString, getShortTimeStringFromTimestamp } from '../../common/dates'
import { vent } from '../../common/events'
import { RequestError } from '../../common/http'
import { isPropertyEnabled } from '../../common/properties'
import { EPropertyVisitEditShowRequiredCompliance } from '../../common/propertyNames'
import { t } from '../../common/texts'
import { ValidationError } from '../../common/validationTexts'
import { vl } from '../../common/vl'
import type { Client } from '../../model/client/Client'
import type { Service } from '../../model/service/Service'
import type { Visit } from '../../model/visit/Visit'
import { getVisitAddress } from '../../model/visit/visitLines'
import { MobileVisit } from '../../offline/MobileVisit'
import { pouchManager } from '../../offline/theCache'
import { Detail, Details } from '../../ui/Details'
import { Dialog } from '../../ui/dialog'
import { useLoaded } from '../../ui/useLoaded'
import { canBeTaken, getFlexibleStart } from './visitDetails'

interface VisitInfoViewProps {
  visit: Visit
  /** Undefined until the phone has loaded the client. */
  client: Client | undefined
  services: Service[]
  /** The carer whose day the visit is on. */
  visitListCarerId: number
  onClose: () => void
}

/** A visit of another carer, which the signed-in carer can take. */
export const VisitInfoView = observer(function VisitInfoView({
  visit,
  client,
  services,
  visitListCarerId,
  onClose,
}: VisitInfoViewProps) {
  const mainCarer = visit.getCarerId()
  const duration = visit.get('recurrenceInfo.duration') ?? 0
  const flexibleStart = getFlexibleStart(visit)
  const slotStart = visit.getSlotStartTime()

  async function take() {
    try {
      await visit.assignToSelf(visitListCarerId)
    } catch (error) {
      // A refusal is explained in the words of the back end.
      if (!(error instanceof RequestError) || (error.status > 0 && error.status < 500)) throw error
      if (error.status === 0) vent.fire('network:offline')
      throw new ValidationError(
        {},
        t(error.status === 0 ? 'general.network connection lost' : 'general.unexpected error'),
      )
    }
    vent.fire('network:success')
    // Puts the visit into the carer's own day at once. If this fails, the next poll does it.
    await pouchManager.doFetch(new MobileVisit({ id: visit.id })).catch(() => undefined)
    visit.collection?.remove(visit as never)
    return true
  }

  return (
    <Dialog
      title={[t('visits.visit'), slotStart && getDateString(slotStart)].filter(Boolean).join(' - ')}
      action={canBeTaken(visit, vl.user.id, visitListCarerId) ? t('visits.take visit') : undefined}
      cancel="functions.close"
      onAction={take}
      onClose={onClose}
    >
      <Details>
        <Detail label="clients.client">{client?.getFullName() ?? t('general.loading')}</Detail>
        <Detail label="nurses.nurse">
          <Names ids={mainCarer === null ? [] : [mainCarer]} load={getCarerNames} />
        </Detail>
        <Detail label="nurses.additionalUsers">
          <Names ids={visit.getAdditionalUsers()} load={getCarerNames} />
        </Detail>
        <Detail label="visits.planned time">
          {getShortTimeString(visit.getPlannedStartTime(), '')}-
          {getShortTimeString(visit.getPlannedEndTime(), '')}
        </Detail>
        <Detail label="form.schedule.duration">
          {getShortTimeStringFromTimestamp(duration * TIME_MINUTE)}
        </Detail>
        <Detail label="form.schedule.flexible start">
          {flexibleStart.minutes} {t('units.minutes short')}
          {flexibleStart.range && <div>{flexibleStart.range}</div>}
        </Detail>
        <Detail label="form.schedule.description">{visit.getDescription()}</Detail>
        <Detail label="services.services">
          {services.map((service) => service.getLocalizedName()).join(', ')}
        </Detail>
        {isPropertyEnabled(EPropertyVisitEditShowRequiredCompliance) && (
          <Detail label="nurses.certifications.required certification">
            <Names ids={visit.get('requiredCompliances') ?? []} load={getCertificationNames} />
          </Detail>
        )}
        <Detail label="form.schedule.required users">{visit.getRequiredUsers()}</Detail>
        <Detail label="form.schedule.invoice contact">{visit.getInvoiceContactName()}</Detail>
        <Detail label="form.schedule.visit type">{visit.getVisitTypeName()}</Detail>
        <Detail label="form.schedule.visit location">{getVisitAddress(visit, client)}</Detail>
      </Details>
    </Dialog>
  )
})

const getCarerNames = async (ids: number[]) =>
  (await vl.nurseCollection!.getOrFetchInIds(ids)).map((carer) => carer.getFullName())

const getCertificationNames = async (ids: number[]) =>
  (await vl.compliancesCollection!.getOrFetchInIds(ids)).map((certification) => certification.getName())

interface NamesProps {
  ids: number[]
  /** The phone may have to fetch them first. */
  load: (ids: number[]) => Promise<(string | null | undefined)[]>
}

const Names = observer(function Names({ ids, load }: NamesProps) {
  const { data, error } = useLoaded(ids.join(), () => load(ids))
  if (error) return t('general.error')
  return data ? data.join(', ') || '-' : t('general.loading')
})
