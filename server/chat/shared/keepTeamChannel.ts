import type { RecordOf } from '#common/core/records.ts'
import { admitTeams } from '#server/chat/channels/admitTeams.ts'
import type { Changing } from '#server/core/feature.ts'

/** Every team has a private channel, which is called what the team is called. Whoever has made it is in it only as a member. */
export async function keepTeamChannel(c: Changing, { id: team_id, name }: Pick<RecordOf<'Team'>, 'id' | 'name'>) {
  const [known] = await c.asSystem.list('ChatChannel', { query: { team_id } })
  if (known) {
    if (known.name !== name) await c.asSystem.update('ChatChannel', known.id, { name })
    return
  }
  const channel = await c.asSystem.create('ChatChannel', {
    type: 'TEAM',
    team_id,
    name,
    is_private: true,
    access_team_ids: [team_id],
    default_notification_mode: 'all',
  })
  await admitTeams(c, channel.id, [team_id])
}
