import { createListeners } from '#client/core/createListeners.ts'
import type { getChatMessageReceipts } from '#common/chat/functions.ts'
import type { AnswerOf } from '#common/core/functions.ts'

type Receipts = AnswerOf<typeof getChatMessageReceipts>

/** Until it is known how many others there are, nobody has seen anything. */
const unknown: Receipts = { seen: {}, recipientCount: Infinity }

/** How far the others have read a conversation or thread, kept in step while somebody looks at it. */
export function createReceipts(read: () => Promise<Receipts>, known = unknown) {
  const listeners = createListeners()
  let state = known
  let reading: Promise<void> | undefined
  let isDue = false

  function show(next: Receipts) {
    if (JSON.stringify(next) === JSON.stringify(state)) return
    state = next
    listeners.tell()
  }

  /** One reading after the other. What is asked for meanwhile is asked once. */
  async function refresh(): Promise<void> {
    if (reading) return void (isDue = true)
    reading = read().then(show, () => {}) // the last ones stay
    await reading
    reading = undefined
    if (!isDue) return
    isDue = false
    await refresh()
  }

  return {
    subscribe: listeners.subscribe,
    getSnapshot: () => state,
    refresh,

    /** Somebody has read on. */
    move: ({ from, to }: { from: number; to: number }) => {
      if (reading) isDue = true
      const { [from]: here = 0, ...seen } = state.seen
      if (here > 1) seen[from] = here - 1
      show({ ...state, seen: { ...seen, [to]: (seen[to] ?? 0) + 1 } })
    },
  }
}

/** How many have seen the message with this number. */
export const countSeen = ({ seen }: Receipts, number: number) =>
  Object.entries(seen).reduce((sum, [through, count]) => (Number(through) >= number ? sum + count : sum), 0)
