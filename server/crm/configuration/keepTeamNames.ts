import type { Changing, Followed } from '#server/core/feature.ts'

/** What a team was called that had records of the CRM stays known when it is deleted. */
export async function keepTeamNames(changes: Followed<'Team'>[], c: Changing) {
  for (const { id: team_id, action, changed, workspaceId } of changes) {
    const name = changed.name?.from
    if (action !== 'deleted' || !name) continue
    const inside = c.systemIn(workspaceId)
    const [[known], [used]] = await Promise.all([
      inside.list('CrmFormerTeam', { query: { team_id }, limit: 1 }), // it was restored since
      inside.list('CrmRecord', { limit: 1 }),
    ])
    if (known) await inside.update('CrmFormerTeam', known.id, { name })
    else if (used) await inside.create('CrmFormerTeam', { team_id, name })
  }
}
