import { setTimeout as pause } from 'node:timers/promises'
import { fewAtOnce } from '#server/core/jobs/fewAtOnce.ts'

/** So much is done at once. */
const BUSY_MS = 5

/**
 * For work that takes long only because of what somebody has written, and for which everybody would wait: it comes in steps of a few ms,
 * and however many ask for it, others have `rest` times as much of the time.
 */
export function createPace(rest: number) {
  const inTurn = fewAtOnce(1)
  let busy = 0
  return <Result>(step: () => Result) =>
    inTurn(async () => {
      const begun = performance.now()
      const result = step()
      busy += performance.now() - begun
      if (busy >= BUSY_MS) {
        await pause(busy * rest)
        busy = 0
      }
      return result
    })
}
