import { Checkbox, Select, TextInput, UnstyledButton, Input } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { isPropertyEnabled } from '../../common/properties'
import {
  EPropertyCarerCreateUnassignedVisits,
  EPropertyVisitCreateAllowVisitType,
} from '../../common/propertyNames'
import type { ScreenProps } from '../../common/screenProps'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import { longestDescription } from '../../model/visit/constants'
import { getServices } from '../../offline/ServiceFactory'
import { track, trackPage } from '../../platform/analytics'
import { LimitedTextarea } from '../../ui/TextCounter'
import { useLoaded } from '../../ui/useLoaded'
import { ActionPage, ActionSection } from '../../ui/actionPage'
import { UserListView } from '../day'
import { NewVisit } from './NewVisit'
import { PlannedTimesInput } from './PlannedTimesInput'
import { VisitCreateServiceListItemView } from './VisitCreateServiceListItemView'
import classes from './VisitCreateNurseView.module.css'

declare module '../../common/screenProps' {
  interface ScreenProps {
    /** The shown day, in milliseconds since the epoch. */
    visitCreate: { defaultDate: string | undefined }
  }
}

/** A carer plans a visit, to an existing or a new client. */
const VisitCreateNurseView = observer(function VisitCreateNurseView({
  defaultDate,
}: ScreenProps['visitCreate']) {
  const [visit] = useState(() => new NewVisit(Number(defaultDate) || undefined))
  const [isChoosing, setChoosing] = useState(false)
  useEffect(() => {
    if (vl.phoneApp) trackPage('Visit create')
    track('view', 'visitCreateNurse')
  }, [])
  const { creation, isNewClient } = visit
  useEffect(() => () => creation.leave(), [creation])
  return (
    <ActionPage
      title={t('visits.new visit')}
      action={t('functions.create')}
      onAction={() => visit.create()}
      isRunning={creation.isRunning}
      failure={creation.failure}
      onClose={() => void vl.router?.navigate('#', { trigger: true })}
    >
      <ActionSection>
        <PlannedTimesInput times={visit.times} onChange={(times) => visit.setTimes(times)} />
      </ActionSection>
      <ActionSection>
        <Input.Wrapper label={t('clients.client')} labelElement="div">
          <UnstyledButton
            className={classes.client}
            disabled={isNewClient}
            aria-label={`${t('clients.client')} ${visit.clientLabel}`}
            onClick={() => setChoosing(true)}
          >
            {visit.clientLabel}
          </UnstyledButton>
        </Input.Wrapper>
        <Checkbox
          label={t('clients.new client')}
          checked={isNewClient}
          onChange={(event) => visit.setNewClient(event.currentTarget.checked)}
        />
        {isNewClient && (
          <>
            <TextInput
              label={t('form.firstnames')}
              autoComplete="off"
              value={visit.firstnames}
              onChange={(event) => visit.change({ firstnames: event.currentTarget.value })}
            />
            <TextInput
              label={t('form.lastname')}
              autoComplete="off"
              value={visit.lastname}
              onChange={(event) => visit.change({ lastname: event.currentTarget.value })}
            />
          </>
        )}
      </ActionSection>
      <ActionSection>
        {isPropertyEnabled(EPropertyCarerCreateUnassignedVisits) && (
          <Select
            label={t('nurses.nurse')}
            data={[
              { value: 'own', label: `${vl.user.getFullName()} (${t('form.me')})` },
              { value: 'none', label: t('visits.status unassigned') },
            ]}
            value={visit.isOwn ? 'own' : 'none'}
            onChange={(carer) => visit.change({ isOwn: carer === 'own' })}
          />
        )}
        <LimitedTextarea
          label={t('form.schedule.description')}
          maxLength={longestDescription}
          error={visit.lengthProblem}
          minRows={5}
          value={visit.description}
          onChange={(description) => visit.change({ description })}
        />
        {isPropertyEnabled(EPropertyVisitCreateAllowVisitType) && (
          <Select
            label={t('form.schedule.visit type')}
            data={[
              { value: 'null', label: t('clients.dropdown.no visit type') },
              ...vl.settings().activeVisitTypes.map((type) => ({
                value: String(type.id),
                label: type.getLocalizedName() ?? '',
              })),
            ]}
            value={String(visit.visitTypeId)}
            onChange={(type) => visit.change({ visitTypeId: type === 'null' ? null : Number(type) })}
          />
        )}
        <Services visit={visit} />
      </ActionSection>
      {isChoosing && (
        <UserListView
          mode="client"
          visitStartTime={visit.times.plannedStartTime}
          onSelect={(client) => visit.selectClient(client)}
          onClose={() => setChoosing(false)}
        />
      )}
    </ActionPage>
  )
})

/** The services of the visit. If the catalogue can't be loaded, it is planned without any. */
const Services = observer(function Services({ visit }: { visit: NewVisit }) {
  const { data: catalogue } = useLoaded('services', getServices)
  const offered = visit.offeredServices(catalogue?.models ?? [])
  return (
    <div>
      <Select
        label={t('services.services')}
        placeholder={t('form.select')}
        data={offered.map((service) => ({
          value: String(service.id),
          label: service.getLocalizedName() ?? '',
        }))}
        value={null}
        onChange={(id) => {
          const service = catalogue?.get(id)
          if (service) visit.addService(service)
        }}
      />
      {visit.addedServices.map((service) => (
        <VisitCreateServiceListItemView
          key={service.id}
          service={service}
          onRemove={() => visit.removeService(service)}
        />
      ))}
    </div>
  )
})

export default VisitCreateNurseView
