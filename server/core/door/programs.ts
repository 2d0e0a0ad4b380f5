import type { FastifyRequest } from 'fastify'
import { z } from 'zod'
import { REQUEST_KEY_HEADER, type RequestOutcome } from '#common/core/requests.ts'
import { findAccount } from '#server/core/accounts/accounts.ts'
import { createRateLimit } from '#server/core/accounts/createRateLimit.ts'
import type { Database } from '#server/core/database/database.ts'
import type { Http } from '#server/core/door/http.ts'
import { nameOf, type RequestName } from '#server/core/door/keyedRequests.ts'
import { forbidden } from '#server/core/errors.ts'
import type { OfferedOperation } from '#server/core/feature.ts'
import type { Caller, Callers } from '#server/core/reach/callers.ts'
import { openMachineKey } from '#server/core/reach/machineKeys.ts'

const MINUTE_MS = 60_000
const MOST_A_MINUTE = 300

/** Below /api. */
export const pathOfOperation = (name: string, scope: string) =>
  `/workspace-api/v1/:workspace_id/${scope.split(':')[0]}/${name}`

const Place = z.object({ workspace_id: z.string().max(200) })
const Original = z.object({ originalRequestKey: z.string() })

/** Knows in whose name a program calls: whoever has made its key, with the rights that they have now. */
export function openPrograms(database: Database, { findMember }: Callers) {
  const makers = new WeakMap<FastifyRequest, Caller>()
  const countCall = createRateLimit({ most: MOST_A_MINUTE, ms: MINUTE_MS })

  async function admit(request: FastifyRequest, scope: string) {
    const { workspace_id: workspace } = request.params as z.output<typeof Place>
    const token = request.headers.authorization?.replace('Bearer ', '') ?? ''
    const { id, author: email } = await openMachineKey(database, { token, workspace, scope })
    countCall(id)
    const account = await findAccount(database, email)
    const maker = account && (await findMember({ account: account.id, email }, workspace))
    if (!maker) throw forbidden()
    makers.set(request, { ...maker, cause: { isProgram: true } })
  }
  /** Before they have sent much, and once for each call. */
  const admitTo = (scope: string) => async (request: FastifyRequest) => {
    if (!makers.has(request)) await admit(request, scope)
  }

  return {
    makerOf: (request: FastifyRequest) => makers.get(request),

    /** Opens a path for each function that programs may call, and for asking what has come of such a call. */
    serve(
      http: Http,
      operations: readonly OfferedOperation[],
      call: (name: string, request: FastifyRequest) => Promise<unknown>,
      findOutcome: (request: FastifyRequest, name: RequestName, cancel?: boolean) => Promise<RequestOutcome>,
    ) {
      for (const { name, path, scope, family } of operations) {
        const url = `/api${path}`
        const enter = admitTo(scope)
        http.post(url, { schema: { params: Place }, config: { admit: enter } }, async request => {
          await enter(request)
          return call(name, request)
        })
        for (const what of family ? (['check', 'cancel'] as const) : [])
          http.post(`${url}/requests/${what}`, { schema: { params: Place, body: Original } }, async request => {
            await enter(request)
            request.headers[REQUEST_KEY_HEADER] = request.body.originalRequestKey
            return { data: await findOutcome(request, nameOf(request)!, what === 'cancel') }
          })
      }
    },
  }
}
