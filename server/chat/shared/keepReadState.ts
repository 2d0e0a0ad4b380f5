import type { SeenStep } from '#common/chat/records.ts'
import type { Patch, RecordOf, Records } from '#common/core/records.ts'
import { withStep } from '#server/chat/signals/receipts.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import type { Changing, Writes } from '#server/core/feature.ts'

interface About {
  ChatReadState: 'channel_id'
  ReplyReadState: 'root_message_id'
}

interface ReadOptions {
  own?: Writes
  account?: string
  see?: (from: number, to: number) => void
  /** All up to this number is on a device of theirs. */
  arrived?: number
}

/** Changes what the caller keeps of a conversation or a thread, or begins to. */
export const keepConversationState = (
  c: Changing,
  channel_id: string,
  patch: Patch<'ChatReadState'>,
  options?: ReadOptions,
) => keepReadState(c, 'ChatReadState', { channel_id }, patch, options)

/**
 * How far somebody has read only ever moves on. `own` and `account` are for others than the caller. With `see` they have had it
 * before their eyes, and do not only say so: it hears how far they had seen until now, and from now on.
 */
export async function keepReadState<K extends keyof About>(
  c: Changing,
  kind: K,
  about: Pick<Records[K], About[K] & keyof Records[K]>,
  patch: Patch<K>,
  { own = c.asSystem, account = c.caller.account, see, arrived }: ReadOptions = {},
): Promise<RecordOf<K>> {
  const find = async () => (await own.list(kind, { query: about as object, limit: 1 }))[0]
  let state = await find()
  if (!state) {
    await waitForTurn(c.queries, `${account} ${Object.values(about).join()}`) // another tab may be doing the same
    state = await find()
  }
  const { read_number: through = 0 } = patch as Patch<'ChatReadState'>
  function look({ seen: steps, delivered }: { seen?: SeenStep[]; delivered?: SeenStep[] } = {}) {
    if (arrived) return (steps?.at(-1)?.number ?? 0) < arrived && { delivered: withStep(delivered, arrived) }
    if (!see) return
    const seen = withStep(steps, through)
    if (seen !== steps) see(steps?.at(-1)?.number ?? 0, through)
    return { seen }
  }
  if (!state) return own.create(kind, { read_number: 0, ...about, ...patch, ...look() } as Records[K])
  return own.update(kind, state.id, known => {
    const { read_number, last_read_at, last_read_message_id, ...rest } = patch as Patch<'ChatReadState'>
    const isFurther = read_number !== undefined && read_number > known.read_number
    return {
      ...rest,
      ...look(known),
      ...(isFurther && { read_number, last_read_at, last_read_message_id }),
    } as Patch<K>
  })
}
