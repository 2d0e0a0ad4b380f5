import type { Patch, RecordOf, Records } from '#common/core/records.ts'
import type { Changing } from '#server/core/feature.ts'
import { waitForTurn } from '#server/core/waitForTurn.ts'

interface About {
  ChatReadState: 'channel_id'
  ReplyReadState: 'root_message_id'
}

/** Changes what the caller keeps of a conversation or a thread, or begins to. */
export const keepConversationState = (c: Changing, channel_id: string, patch: Patch<'ChatReadState'>) =>
  keepReadState(c, 'ChatReadState', { channel_id }, patch)

/** How far somebody has read only ever moves on. `own` and `account` are for others than the caller. */
export async function keepReadState<K extends keyof About>(
  c: Changing,
  kind: K,
  about: Pick<Records[K], About[K] & keyof Records[K]>,
  patch: Patch<K>,
  { own = c.asSystem, account = c.caller.account } = {},
): Promise<RecordOf<K>> {
  const find = async () => (await own.list(kind, { query: about as object, limit: 1 }))[0]
  let state = await find()
  if (!state) {
    await waitForTurn(c.queries, `${account} ${Object.values(about).join()}`) // another tab may be doing the same
    state = await find()
  }
  if (!state) return own.create(kind, { read_number: 0, ...about, ...patch } as Records[K])
  return own.update(kind, state.id, known => {
    const { read_number, last_read_at, last_read_message_id, ...rest } = patch as Patch<'ChatReadState'>
    const isFurther = read_number !== undefined && read_number > known.read_number
    return { ...rest, ...(isFurther && { read_number, last_read_at, last_read_message_id }) } as Patch<K>
  })
}
