import type { Changing } from '#server/core/feature.ts'

/** Lets these teams into a private channel, and no others any more. */
export async function admitTeams(c: Changing, entity_id: string, teams: string[]) {
  const admitted = await c.asSystem.list('EntityAccess', { query: { entity_id, principal_type: 'TEAM' } })
  for (const { id, principal_id } of admitted)
    if (!teams.includes(principal_id)) await c.asSystem.remove('EntityAccess', id)
  for (const principal_id of teams) {
    if (admitted.some(grant => grant.principal_id === principal_id)) continue
    const grant = { principal_type: 'TEAM', principal_id, access_level: 'EDIT', source: 'chat' } as const
    await c.asSystem.create('EntityAccess', { ...grant, entity_type: 'ChatChannel', entity_id })
  }
}
