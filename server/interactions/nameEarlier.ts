import type { RecordOf } from '#common/core/records.ts'
import { freeName } from '#common/core/text/freeName.ts'
import { interactionChannelId, interactionSpaceId } from '#common/interactions/places.ts'
import type { Changing } from '#server/core/feature.ts'
import { textIn } from '#server/interactions/copy.ts'

const all = { limit: 100_000 }
/** A conversation has at most 200 letters in its name. */
const LONGEST = 180

/**
 * What an interaction leaves behind keeps its name until the next one takes that, or the same two workspaces connect anew, whichever of them
 * is named first: then nobody could tell which is which.
 */
export async function nameEarlier(
  c: Changing,
  { name, sender_workspace_id, receiver_workspace_id }: RecordOf<'Interaction'>,
  language: Parameters<typeof textIn>[0],
) {
  const sides = [sender_workspace_id, receiver_workspace_id]
  for (const workspace of sides) {
    const inside = c.systemIn(workspace)
    const query = { status: 'ENDED', sender_workspace_id: workspace } as const
    const ended = await inside.list('Interaction', { query, ...all })
    for (const [kind, idOf] of [
      ['Space', interactionSpaceId],
      ['ChatChannel', interactionChannelId],
    ] as const) {
      // Whatever people have called it since stays.
      const names = new Map(
        ended.map(each => [idOf(each), sides.includes(each.receiver_workspace_id) ? each.name : name]),
      )
      const known = names.size ? await inside.list(kind, { query: { id: [...names.keys()] }, ...all }) : []
      const left = known.filter(each => each.name === name || each.name === names.get(each.id))
      if (!left.length) continue
      const taken = (await inside.list(kind, all)).map(each => each.name)
      for (const { id, name: before = name } of left) {
        const earlier = freeName(textIn(language)('{0} (earlier)', before.slice(0, LONGEST)), taken)
        taken.push(earlier)
        await inside.update(kind, id, { name: earlier })
      }
    }
  }
}
