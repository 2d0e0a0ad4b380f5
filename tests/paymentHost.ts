import { randomBytes } from 'node:crypto'
import { once } from 'node:events'
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { json } from 'node:stream/consumers'

/** What opens the account of this gateway. */
export const merchantKey = {
  merchantId: '1344b5d4-0048-11e8-94db-005056a205be',
  refundAccessToken: 'only-for-refunds',
  refundTerminalId: '4711',
}

interface Asked {
  amount: number
  callback_url: string
  description: string
  metadata?: { auto_verify?: boolean }
}

interface Payment {
  amount: number
  back: string
  description: string
  status: 'IN_BANK' | 'PAID' | 'VERIFIED' | 'FAILED' | 'REVERSED'
  reference: number
  refunds: object[]
}

/**
 * Stands for the payment gateway, for tests and while developing. Whoever comes to its page pays or cancels there. `hooks`: it does what it is
 * asked next and loses the answer (`losesNext`, a part of the path or of the query), or answers only after so many milliseconds.
 */
export async function startPaymentHost(port = 0) {
  const payments = new Map<string, Payment>()
  const hooks: { losesNext?: string; waits?: number } = {}
  let last = 81_204_700

  const send = (response: ServerResponse, status: number, answer: object) =>
    response.writeHead(status, { 'content-type': 'application/json' }).end(JSON.stringify(answer))
  const refuse = (code: number, message: string) => ({ data: [], errors: { code, message, validations: [] } })
  const accept = (data: object, code = 100) => ({ data: { code, message: 'Success', ...data }, errors: [] })

  function answerPayment(what: string, asked: Record<string, unknown>) {
    if (asked.merchant_id !== merchantKey.merchantId)
      return refuse(-10, 'Terminal is not valid, please check merchant_id or ip address.')
    if (what === 'unVerified') return accept({ authorities: [] })
    if (what === 'request') {
      const { amount, callback_url: back, description, metadata } = asked as unknown as Asked
      const isWhole = Number.isInteger(amount) && amount >= 1000 && back && description
      if (!isWhole || metadata?.auto_verify !== false) return refuse(-9, 'The input params invalid.')
      const authority = `A${randomBytes(17).toString('hex')}x`
      payments.set(authority, { amount, back, description, status: 'IN_BANK', reference: 0, refunds: [] })
      return accept({ authority, fee_type: 'Merchant', fee: 100 })
    }
    const payment = payments.get(String(asked.authority))
    if (!payment) return refuse(-54, 'Invalid authority.')
    if (what === 'inquiry') return accept({ status: payment.status })
    if (what === 'verify') {
      if (payment.amount !== asked.amount) return refuse(-50, 'Session is not valid, amounts values is not the same.')
      if (payment.status === 'VERIFIED') return accept({ ref_id: payment.reference }, 101)
      if (payment.status !== 'PAID') return refuse(-51, 'Session is not valid, session is not active paid try.')
      payment.status = 'VERIFIED'
      return accept({ ref_id: payment.reference })
    }
    if (payment.status !== 'VERIFIED' || payment.refunds.length) return refuse(-61, 'Session is not in success status.')
    payment.status = 'REVERSED'
    return accept({ message: 'Reversed' })
  }

  function answerPanel({ query, variables }: { query: string; variables: Record<string, unknown> }) {
    const id = variables.session_id ?? variables.id
    const found = [...payments.values()].find(
      ({ reference }) => String(reference) === String(id ?? variables.reference_id),
    )
    if (!found) return query.startsWith('mutation') ? { errors: [{ message: 'Not found' }] } : { data: { found: [] } }
    if (query.startsWith('mutation')) found.refunds.push({ refund_amount: found.amount, refund_status: 'PENDING' })
    const timeline = found.refunds.at(-1) ?? null
    const session = { id: String(found.reference), amount: found.amount, timeline }
    return { data: { found: query.startsWith('mutation') ? session : [session] } }
  }

  /** The page of the gateway, and where it sends people back. */
  function answerPayer(authority: string, choice: string | undefined, response: ServerResponse) {
    const payment = payments.get(authority)
    if (!payment) return response.writeHead(404).end()
    if (!choice) {
      const button = (to: string, name: string) =>
        `<form method="post" action="${authority}/${to}"><button>${name}</button></form>`
      const title = `<h1>${payment.amount} IRR</h1>`
      const page = `<!doctype html><title>Gateway</title>${title}${button('pay', 'Pay')}${button('cancel', 'Cancel')}`
      return response.writeHead(200, { 'content-type': 'text/html; charset=utf-8' }).end(page)
    }
    if (payment.status === 'IN_BANK') {
      payment.status = choice === 'pay' ? 'PAID' : 'FAILED'
      payment.reference = choice === 'pay' ? ++last : 0
    }
    const back = new URL(payment.back)
    back.searchParams.set('Authority', authority)
    back.searchParams.set('Status', payment.status === 'FAILED' ? 'NOK' : 'OK')
    return response.writeHead(303, { location: back.href }).end()
  }

  async function answer(request: IncomingMessage, response: ServerResponse) {
    const path = new URL(request.url!, 'http://gateway').pathname
    const [, authority, choice] = /^\/pg\/StartPay\/([\w-]+)(?:\/(\w+))?$/.exec(path) ?? []
    if (authority) return answerPayer(authority, choice, response)
    const asked = (await json(request)) as Record<string, unknown>
    const isPanel = path.startsWith('/api/v4/graphql')
    if (isPanel && request.headers.authorization !== `Bearer ${merchantKey.refundAccessToken}`)
      return send(response, 401, { message: 'Unauthenticated.' })
    const what = /payment\/(\w+)\.json$/.exec(path)?.[1] ?? ''
    const said = isPanel ? answerPanel(asked as Parameters<typeof answerPanel>[0]) : answerPayment(what, asked)
    if (hooks.losesNext && `${path} ${String(asked.query)}`.includes(hooks.losesNext)) {
      hooks.losesNext = undefined
      return response.socket?.destroy()
    }
    if (hooks.waits) await new Promise(resolve => setTimeout(resolve, hooks.waits))
    return send(response, 200, said)
  }

  const server = createServer((request, response) => {
    void answer(request, response).catch(() => response.socket?.destroy())
  }).listen(port, '127.0.0.1')
  await once(server, 'listening')
  const address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
  return {
    settings: { ZARINPAL: address },
    hooks,
    payments,
    /** Somebody pays, or does not, and never comes back. */
    leave(at: string, choice: 'pay' | 'cancel' = 'pay') {
      return fetch(`${at}/${choice}`, { method: 'POST', redirect: 'manual' })
    },
    stop: () => server.close(),
  }
}
