import { isRecord } from '#common/core/isRecord.ts'
import { ConnectionError } from '#server/connections/shared/connections.ts'
import { askService, ServiceError } from '#server/core/outside/askService.ts'
import type { Settings } from '#server/core/settings.ts'

/** What opens an account. The last two are for refunds alone. */
export interface MerchantKey {
  merchantId: string
  refundAccessToken?: string
  refundTerminalId?: string
}

/** The gateway says no, and has done nothing. Its numbers say why. */
export class PaymentRefused extends Error {
  readonly code: number
  constructor(code: number) {
    super(`The payment gateway refuses with ${code}`)
    this.code = code
  }
}
/** So many minutes have passed since that a payment can not be reversed any more. */
export const TOO_LATE_TO_REVERSE = -63

/** It does not know the account, does not let this server in, or has closed the account. */
const closed = new Set([-10, -11, -15, -16, -17])
const TOO_OFTEN = -12
/** It does not know itself what has happened. */
const UNSURE = -52

/** A payment as merchants see it later. A refund stands in its `timeline`. */
export interface PaidSession {
  id: string
  amount: number
  refundStatus?: string
}

const session = `id amount timeline { refund_amount refund_time refund_status }`

/** Without an answer it throws, as `askService` does: then nobody knows what has happened. */
export function openZarinpal({ ZARINPAL: own }: Pick<Settings, 'ZARINPAL'>) {
  const places: Pick<Settings, 'CHANNEL_SERVICES'> = {
    CHANNEL_SERVICES: own ? { ZARINPAL: own, ZARINPAL_PANEL: own } : {},
  }

  async function ask({ merchantId }: MerchantKey, what: string, said: object = {}) {
    const json = { merchant_id: merchantId, ...said }
    const path = `/pg/v4/payment/${what}.json`
    const answer = await askService(places, 'ZARINPAL', path, { method: 'POST', json }).catch((error: unknown) => {
      // What it refuses can come with any status.
      if (error instanceof ServiceError && codeIn(error.answer)) return error.answer
      throw error
    })
    const { data } = Object(answer) as { data?: unknown }
    const code = codeIn(answer)
    if (code === 100 || code === 101) return Object(data) as Record<string, unknown>
    if (!code || code === UNSURE) throw new ServiceError('LOST')
    if (closed.has(code)) throw new ConnectionError('REFUSED', new PaymentRefused(code))
    if (code === TOO_OFTEN) throw new ServiceError('UNREACHED')
    throw new PaymentRefused(code)
  }

  async function askPanel({ refundAccessToken }: MerchantKey, query: string, variables: object) {
    const headers = { authorization: `Bearer ${refundAccessToken}` }
    const asked = { method: 'POST', headers, json: { query, variables } } as const
    const { data, errors } = Object(await askService(places, 'ZARINPAL_PANEL', '/api/v4/graphql/', asked)) as {
      data?: { found?: unknown } | null
      errors?: unknown[]
    }
    if (errors?.length) throw new PaymentRefused(0)
    return data?.found
  }

  return {
    /** Whether the account is open. It changes nothing. */
    check: (key: MerchantKey) => ask(key, 'unVerified'),
    /** Whether refunds can be asked for. It changes nothing either. */
    checkRefunds: (key: MerchantKey) =>
      askPanel(key, `query ($terminal_id: ID!) { found: Session(terminal_id: $terminal_id, limit: 1) { id } }`, {
        terminal_id: key.refundTerminalId,
      }),
    /** Opens a way to pay, and answers how the gateway names it. What somebody pays there goes back to them unless it is verified. */
    async begin(
      key: MerchantKey,
      { amount, description, back }: { amount: string; description: string; back: string },
    ) {
      const { authority } = await ask(key, 'request', {
        amount: Number(amount),
        currency: 'IRR',
        description,
        callback_url: back,
        metadata: { auto_verify: false },
      })
      if (typeof authority !== 'string' || !/^[\w-]{1,100}$/.test(authority)) throw new ServiceError('LOST')
      return authority
    },
    /** Where people pay. */
    addressOf: (authority: string) => new URL(`/pg/StartPay/${authority}`, own ?? 'https://payment.zarinpal.com').href,
    /** How a payment stands: "PAID" is one that nobody has verified yet. */
    async look(key: MerchantKey, authority: string) {
      const { status } = await ask(key, 'inquiry', { authority })
      return String(status) as 'IN_BANK' | 'PAID' | 'VERIFIED' | 'FAILED' | 'REVERSED'
    },
    /** Takes the payment, and answers its number. It can be asked again, and answers the same. */
    async verify(key: MerchantKey, { authority, amount }: { authority: string; amount: string }) {
      const { ref_id } = await ask(key, 'verify', { authority, amount: Number(amount) })
      if (typeof ref_id !== 'number' && typeof ref_id !== 'string') throw new ServiceError('LOST')
      return String(ref_id)
    },
    reverse: (key: MerchantKey, authority: string) => ask(key, 'reverse', { authority }),
    /** A payment by its number, or by the id that it has for merchants. */
    async find(key: MerchantKey, { reference, id }: { reference?: string; id?: string }) {
      const query = `query ($terminal_id: ID!, $reference_id: String, $id: ID) {
        found: Session(terminal_id: $terminal_id, reference_id: $reference_id, id: $id) { ${session} }
      }`
      const asked = { terminal_id: key.refundTerminalId, reference_id: reference, id }
      const found = await askPanel(key, query, asked)
      const all = Array.isArray(found) ? found : [found]
      return all.length === 1 ? readSession(all[0]) : undefined
    },
    /** Asks for all of it to be given back. Each time is another refund. */
    async refund(key: MerchantKey, { id, amount }: PaidSession) {
      const query = `mutation ($session_id: ID!, $amount: BigInteger!, $method: InstantPayoutActionTypeEnum, $reason: RefundReasonEnum) {
        found: AddRefund(session_id: $session_id, amount: $amount, method: $method, reason: $reason) { ${session} }
      }`
      const asked = { session_id: id, amount, method: 'PAYA', reason: 'CUSTOMER_REQUEST' }
      return readSession(await askPanel(key, query, asked))
    },
  }
}
export type PaymentGateway = ReturnType<typeof openZarinpal>

/** Its number for how it went: of what it has done, or why not. */
function codeIn(answer: unknown) {
  const { data, errors } = Object(answer) as Record<string, unknown>
  const codes = [data, errors].map(part => (isRecord(part) ? Number(part.code) : 0))
  return codes.find(Boolean)
}

const textOf = (said: unknown) => (typeof said === 'string' || typeof said === 'number' ? String(said) : '')

function readSession(found: unknown): PaidSession | undefined {
  if (!isRecord(found) || !found.id) return
  const steps = [found.timeline].flat().filter(isRecord)
  const refund = steps.findLast(({ refund_status, refund_time }) => refund_status || refund_time)
  return {
    id: textOf(found.id),
    amount: Number(found.amount),
    ...(refund && { refundStatus: textOf(refund.refund_status).slice(0, 100) || 'REQUESTED' }),
  }
}
