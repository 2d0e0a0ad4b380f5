import type { RecordOf } from '#common/core/records.ts'
import { freeName } from '#common/core/text/freeName.ts'
import { interactionChannelId, interactionSpaceId } from '#common/interactions/places.ts'
import type { Changing } from '#server/core/feature.ts'
import { textIn } from '#server/interactions/copy.ts'

const all = { limit: 100_000 }
/** A conversation has at most 200 letters in its name. */
const LONGEST = 180

/** What an interaction leaves behind keeps its name until the next one takes that: then nobody could tell which is which. */
export async function nameEarlier(
  c: Changing,
  { name, sender_workspace_id, receiver_workspace_id }: RecordOf<'Interaction'>,
  language: Parameters<typeof textIn>[0],
) {
  for (const workspace of [sender_workspace_id, receiver_workspace_id]) {
    const inside = c.systemIn(workspace)
    const query = { status: 'ENDED', sender_workspace_id: workspace } as const
    const ended = await inside.list('Interaction', { query, ...all })
    for (const [kind, idOf] of [
      ['Space', interactionSpaceId],
      ['ChatChannel', interactionChannelId],
    ] as const) {
      const left = ended.length ? await inside.list(kind, { query: { id: ended.map(idOf), name }, ...all }) : []
      if (!left.length) continue
      const wanted = textIn(language)('{0} (earlier)', name.slice(0, LONGEST))
      const taken = (await inside.list(kind, all)).map(each => each.name)
      for (const { id } of left) {
        const earlier = freeName(wanted, taken)
        taken.push(earlier)
        await inside.update(kind, id, { name: earlier })
      }
    }
  }
}
