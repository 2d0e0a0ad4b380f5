import { z } from 'zod'
import { serviceNotReached, serviceRefused, tokenRefused } from '#server/automations/errors.ts'
import type { publicFetch } from '#server/core/outside/publicFetch.ts'

/** Nobody has heard a thing. */
const neverSent = ['ENOTFOUND', 'ECONNREFUSED', 'EHOSTUNREACH', 'ENOTPUBLIC']

const refused = z
  .object({
    message: z.string().optional(),
    errorMessages: z.array(z.string()).optional(),
    errors: z.record(z.string(), z.string()).optional().catch(undefined),
  })
  .catch({})

/** What it says to that itself, in one of the forms that are usual. */
async function readReason(answer: Response) {
  const { message, errorMessages = [], errors = {} } = refused.parse(await answer.json().catch(() => ({})))
  return (message || [...errorMessages, ...Object.values(errors)].join(' ')).slice(0, 200)
}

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
  if (!answer.ok) throw serviceRefused([answer.status, await readReason(answer)].filter(Boolean).join(': '))
  return answer
}
