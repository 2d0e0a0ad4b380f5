import { isAxiosError } from 'axios'

const PAUSES_MS = [500, 1_000]

/** Tries again when the line or the server has failed for a moment. What the server refuses stays refused. */
export async function callActionWithRetry<Answer>(act: () => Promise<Answer>): Promise<Answer> {
  for (const pause of PAUSES_MS)
    try {
      return await act()
    } catch (error) {
      const status = (isAxiosError(error) && error.response?.status) || 0
      if (status >= 400 && status < 500) throw error
      await new Promise(resolve => setTimeout(resolve, pause))
    }
  return act()
}
