import { publicFetch } from '#server/core/outside/publicFetch.ts'

/** How push services are asked. That of a test is at no public address. */
export const pushServices = { ask: publicFetch }

/** Hands a sealed message to the push service that a browser has named. Throws if it is worth another attempt. */
export async function deliverPush(
  endpoint: string,
  request: { headers: Record<string, string>; body: Uint8Array<ArrayBuffer> },
) {
  const signal = AbortSignal.timeout(10_000)
  const { status } = await pushServices.ask(endpoint, { ...request, method: 'POST', signal })
  if (status === 404 || status === 410) return 'gone'
  if (status === 429 || status >= 500) throw new Error(`The push service answered ${status}`)
  if (status < 300) return 'ACCEPTED'
  console.error(`A push service refused a message with ${status}`)
  return 'FAILED'
}
