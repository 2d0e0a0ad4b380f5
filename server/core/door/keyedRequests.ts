import type { FastifyRequest } from 'fastify'
import { z } from 'zod'
import { REQUEST_KEY_HEADER, REQUEST_SUBJECT_HEADER, type RequestOutcome } from '#common/core/requests.ts'
import { createRateLimit } from '#server/core/accounts/createRateLimit.ts'
import { hashToken } from '#server/core/accounts/links.ts'
import type { Database } from '#server/core/database/database.ts'
import type { Http } from '#server/core/door/http.ts'
import { settle } from '#server/core/door/ledger.ts'
import { wrongInput } from '#server/core/errors.ts'
import { accept } from '#server/core/inputs.ts'

/** What a request was: the rules of access are asked again before anybody sees what it has made. */
export interface About {
  name: string
  workspace: string
  /** What these rules have looked at. */
  input: Record<string, unknown>
}

const Names = z.object({
  key: z.string().regex(/^[\w.:-]{8,128}$/),
  subject: z.string().max(1000).default(''),
})
export type RequestName = z.output<typeof Names>

/** In a quarter of an hour, a whole office that has lost its connection asks less often. */
const MOST_OF_STRANGERS = 300
/** In an hour, by one person: each that never came is remembered for months, so that it can not come later. */
const MOST_CANCELLED = 100
const HOUR_MS = 3_600_000

/** Programs have no account, and say what a request is about by the key that they show. */
export const isOfProgram = ({ url }: FastifyRequest) => url.startsWith('/api/workspace-api/')

const subjectOf = (request: FastifyRequest) =>
  isOfProgram(request)
    ? `program ${hashToken(request.headers.authorization ?? '')}`
    : request.headers[REQUEST_SUBJECT_HEADER]

/** What the browser calls its request, if it does. Other programs may say it in what they send, as `operation_id`. */
export function nameOf(request: FastifyRequest, sent?: unknown): RequestName | undefined {
  const { operation_id } = Object(sent) as { operation_id?: unknown }
  const key = request.headers[REQUEST_KEY_HEADER] ?? operation_id
  if (key === undefined) return
  return accept(Names, { key, subject: subjectOf(request) ?? operation_id })
}

/** Whose request it is where nobody has signed in. */
export function ownerWithout({ subject }: RequestName) {
  if (!subject) throw wrongInput('This request does not say what it is about.')
  return `for ${hashToken(subject)}`
}

/** Notes in `seen` what somebody looks at. */
export function watch<Input extends object>(input: Input) {
  const seen: Record<string, unknown> = {}
  const get = (_: Input, field: string) => (seen[field] = Reflect.get(input, field))
  return { seen, watched: new Proxy(input, { get: get as ProxyHandler<Input>['get'] }) }
}

interface People {
  /** Who asks, or an empty text. */
  findAccount: (request: FastifyRequest) => Promise<string>
  /** Whose time at the database this takes. */
  payerOf: (account: string, request: FastifyRequest) => string
  maySee: (about: About, request: FastifyRequest) => Promise<boolean>
}

/** Opens the door at which browsers ask what has come of a request whose answer they have not got, and take it back. */
export function serveRequests(http: Http, database: Pick<Database, 'for'>, { findAccount, payerOf, maySee }: People) {
  const countStranger = createRateLimit({ most: MOST_OF_STRANGERS })
  const countCancelled = createRateLimit({ most: MOST_CANCELLED, ms: HOUR_MS })
  async function findOutcome(request: FastifyRequest, name: RequestName, cancel = false): Promise<RequestOutcome> {
    const account = await findAccount(request)
    // A page that is open to all knows nobody, whether they have signed in or not.
    const owners = [...(account ? [account] : []), ...(name.subject || !account ? [ownerWithout(name)] : [])]
    const payer = payerOf(account, request)
    if (!account && !isOfProgram(request)) countStranger(payer)
    if (cancel) countCancelled(payer)
    const { about, ...outcome } = await settle(database.for(payer), { owners, key: name.key, cancel })
    if (outcome.state !== 'done' || (about && (await maySee(about as About, request)))) return outcome
    return { state: 'done' }
  }

  http.post('/api/requests', { schema: { body: z.object({ cancel: z.boolean().default(false) }) } }, request => {
    const name = nameOf(request)
    if (!name) throw wrongInput('This names no request.')
    return findOutcome(request, name, request.body.cancel)
  })
  return findOutcome
}
