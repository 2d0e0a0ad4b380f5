import { isRequestError } from '#client/core/http/RequestError.ts'
import { refusalStatus } from '#client/core/http/requestErrors.ts'

interface Options {
  signal?: AbortSignal
  /** Hears whether the upload waits now. */
  onWaiting?: (isWaiting: boolean) => void
  maxWaitMs?: number
  wait?: (ms: number, signal?: AbortSignal) => Promise<void>
}

/** So a server answers that is being updated, and the proxies before it while it is gone. */
const isWaitAnswer = (error: unknown) => [502, 503, 504].includes(refusalStatus(error) ?? 0)

function delayFor(error: unknown, attempt: number) {
  const { retryAfterSeconds } = ((isRequestError(error) && error.response?.data) || {}) as {
    retryAfterSeconds?: unknown
  }
  const asked = Number(retryAfterSeconds) > 0 ? Number(retryAfterSeconds) * 1000 : 3000
  return Math.min(15_000, Math.max(1000, asked, 1000 * 2 ** Math.min(attempt, 4)))
}

/** Tries again for as long as the server is being updated, half an hour at most. */
export async function waitForUploadSlot<Result>(
  attempt: () => Promise<Result>,
  { signal, onWaiting, maxWaitMs = 1_800_000, wait = pause }: Options = {},
): Promise<Result> {
  const start = Date.now()
  for (let number = 0; ; number += 1) {
    signal?.throwIfAborted()
    onWaiting?.(false)
    try {
      return await attempt()
    } catch (error) {
      const left = start + maxWaitMs - Date.now()
      if (!isWaitAnswer(error) || left <= 0 || signal?.aborted) throw error
      onWaiting?.(true)
      await wait(Math.min(left, delayFor(error, number)), signal)
    }
  }
}

function pause(ms: number, signal?: AbortSignal) {
  return new Promise<void>((resolve, reject) => {
    const stop = () => {
      clearTimeout(timer)
      reject(signal!.reason as Error)
    }
    const timer = setTimeout(() => {
      signal?.removeEventListener('abort', stop)
      resolve()
    }, ms)
    signal?.addEventListener('abort', stop, { once: true })
  })
}
