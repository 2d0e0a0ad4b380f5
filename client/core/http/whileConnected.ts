import { isNetworkError } from '#client/core/http/requestErrors.ts'
import { isMissingAssetError } from '#client/core/navigation/appUpdate.ts'

const MOST_ATTEMPTS = 6
const PAUSE_MS = 500

/** What a lost connection has cut off begins again when there is one. */
export async function whileConnected<Answer>(send: () => Promise<Answer>, signal?: AbortSignal): Promise<Answer> {
  for (let attempt = 1; ; attempt++) {
    try {
      return await send()
    } catch (error) {
      if (signal?.aborted) throw error
      if (navigator.onLine) {
        // The connection can be back before anybody hears that it was lost, or a server that starts anew needs half a minute.
        const isCutOff = isNetworkError(error) || isMissingAssetError(error)
        if (!isCutOff || attempt > MOST_ATTEMPTS) throw error
        await new Promise(resolve => setTimeout(resolve, PAUSE_MS * 2 ** (attempt - 1)))
        continue
      }
      await new Promise<void>((resolve, reject) => {
        window.addEventListener('online', () => resolve(), { once: true, signal })
        signal?.addEventListener('abort', () => reject(error), { once: true })
      })
    }
  }
}
