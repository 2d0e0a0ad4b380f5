import { useRef } from 'react'
import { openRequests } from '#client/core/requests/openRequests.ts'
import { useRequest } from '#client/core/requests/useRequest.ts'
import type { RequestFamily } from '#common/core/requests.ts'

/**
 * As `useRequest`, for people who know nothing of requests. If no answer comes, `sendAgain` takes back what has not arrived by then
 * and sends it anew, so that it arrives once.
 */
export function useSending(family: RequestFamily, subject: string) {
  const request = useRequest(family, subject)
  const isAgain = useRef(false)
  const send: typeof request.send = async (...sent) => {
    for (;;)
      try {
        return await request.send(...sent)
      } catch (error) {
        if (!isAgain.current) throw error
        isAgain.current = false
      }
  }
  async function sendAgain() {
    isAgain.current = true
    try {
      return await request.cancel()
    } finally {
      if (request.open && openRequests.isAwaited(request.open.key)) isAgain.current = false // it is not settled
    }
  }
  return { ...request, send, sendAgain }
}
