import { t } from '../../../common/texts'
import { vl } from '../../../common/vl'
import { getTeamChoices, getTeamLimits } from '../../../model/team/teamLimits'
import { carerName, clientName } from './names'

/** A choice that narrows a report. */
export interface ReportField<Name extends string = string> {
  name: Name
  label: string
  choices: { id: string; label: string }[]
  /** Without it the report shows nothing. */
  isNeeded?: boolean
}

const isSeen = (teams: readonly number[] | null | undefined) => {
  const limits = getTeamLimits()
  return !limits || (teams ?? []).some((id) => limits.includes(String(id)))
}

export const clientField = <Name extends string>(name: Name, isNeeded = false): ReportField<Name> => ({
  name,
  label: t('clients.client'),
  isNeeded,
  choices: (vl.clientCollection?.models ?? [])
    .filter((client) => isSeen(client.getTeamsForClient()))
    .map((client) => ({ id: String(client.id), label: clientName(client.id) })),
})

export const carerField = <Name extends string>(name: Name): ReportField<Name> => ({
  name,
  label: t('nurses.nurse'),
  choices: (vl.nurseCollection?.models ?? [])
    .filter((carer) => isSeen(carer.getTeamsForNurse()))
    .map((carer) => ({ id: String(carer.id), label: carerName(carer.id) })),
})

export const teamField = <Name extends string>(name: Name): ReportField<Name> => ({
  name,
  // All of a person's visits count for their current team, even earlier ones.
  label: t('reports.teams today'),
  choices: getTeamChoices().teams.map((team) => ({ id: String(team.id), label: team.getName() ?? '' })),
})

export const productField = <Name extends string>(name: Name): ReportField<Name> => ({
  name,
  label: t('form.schedule.visit type'),
  choices: (vl.productCollection?.models ?? []).map((product) => ({
    id: String(product.id),
    label: product.getLocalizedName(),
  })),
})

/** Includes removed contacts, which older visits still name, and a choice for visits without one. */
export const contactField = <Name extends string>(name: Name): ReportField<Name> => ({
  name,
  label: t('form.schedule.invoice contact'),
  choices: [
    ...vl.settings().formsOfService.map((contact) => ({
      id: String(contact.id),
      label: contact.getLocalizedName(),
    })),
    { id: 'none', label: t('reports.no contact') },
  ],
})

const statuses = ['NOT_STARTED', 'STARTED', 'OK', 'CANCELLED', 'UNALLOCATED'] as const

export const statusField = <Name extends string>(
  name: Name,
  withUnallocated: boolean,
): ReportField<Name> => ({
  name,
  label: t('reports.status'),
  choices: statuses
    .filter((status) => withUnallocated || status !== 'UNALLOCATED')
    .map((status) => ({ id: status, label: t(`reports.statuses.${status}`) })),
})
