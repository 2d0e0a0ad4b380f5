import { serviceNotReached, serviceRefused, tokenRefused } from '#server/automations/errors.ts'
import type { publicFetch } from '#server/core/outside/publicFetch.ts'

/** Nobody has heard a thing. */
const neverSent = ['ENOTFOUND', 'ECONNREFUSED', 'EHOSTUNREACH', 'ENOTPUBLIC']

/** Asks a service for something. It throws a refusal if nothing was done; any other error leaves that open. */
export async function askService(
  ask: typeof publicFetch,
  address: string,
  request: NonNullable<Parameters<typeof publicFetch>[1]>,
) {
  const { host } = new URL(address)
  const answer = await ask(address, request).catch(error => {
    throw neverSent.includes(Object(error).code) ? serviceNotReached(host) : error
  })
  if (answer.status >= 500) throw new Error(`${host} answers ${answer.status}.`)
  if (answer.status === 401 && request.headers?.authorization) throw tokenRefused()
  if (!answer.ok) throw serviceRefused(String(answer.status))
  return answer
}
