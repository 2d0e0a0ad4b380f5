import { isUnclear } from '#client/core/http/requestErrors.ts'

const PAUSES_MS = [500, 1_000]

/** Tries again when the line or the server has failed for a moment. What the server refuses stays refused. */
export async function callActionWithRetry<Answer>(act: () => Promise<Answer>): Promise<Answer> {
  for (const pause of PAUSES_MS)
    try {
      return await act()
    } catch (error) {
      if (!isUnclear(error)) throw error
      await new Promise(resolve => setTimeout(resolve, pause))
    }
  return act()
}
