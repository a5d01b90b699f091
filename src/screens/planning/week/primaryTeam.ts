/** The one team for which a carer's dot stands: the first chosen one that the carer belongs to, else the carer's first. */
export function getPrimaryTeam(carerTeams: readonly number[], chosen: 'all' | readonly number[]) {
  const shared = chosen === 'all' ? undefined : chosen.find((team) => carerTeams.includes(team))
  return shared ?? carerTeams[0]
}
