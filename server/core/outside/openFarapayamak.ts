import { z } from 'zod'
import { askService, ServiceError, UNPAID } from '#server/core/outside/askService.ts'
import { escapeHtml } from '#server/core/outside/escapeHtml.ts'
import type { Receipt } from '#server/core/outside/messageService.ts'
import type { SmsAccess, SmsProvider } from '#server/core/outside/smsProviders.ts'
import type { Settings } from '#server/core/settings.ts'

const text = z.union([z.string(), z.number()]).transform(String)
const outcome = z.object({ Value: text.nullish(), RetStatus: z.number(), StrRetStatus: z.string().nullish() })
const listing = z.object({ MyBase: outcome, Data: z.array(z.unknown()).nullish() })
const incoming = z.object({
  MsgID: text,
  Sender: text,
  Receiver: text,
  Body: z.string().nullish(),
  SendDate: z.string().nullish(),
})

const DONE = 1
/** It does not know us, or does not let us in any more. */
const shut = [0, 10]
/** Its credit is used up, or what it may send on a day or at all. */
const spent = [2, 3, 4]
/** It is being renewed. */
const BUSY = 6
const states: Record<string, Receipt['state'] | undefined> = {
  0: 'ACCEPTED',
  1: 'DELIVERED',
  2: 'UNDELIVERABLE',
  3: 'UNDELIVERABLE',
  8: 'ACCEPTED',
  16: 'UNDELIVERABLE',
  35: 'UNDELIVERABLE',
  200: 'ACCEPTED',
  300: 'UNDELIVERABLE',
  400: 'ACCEPTED',
  500: 'UNDELIVERABLE',
}
const SPACE = 'http://tempuri.org/'
const PAGE = 100
const MOST_INDEX = 100_000

function checkOutcome({ RetStatus, StrRetStatus }: z.output<typeof outcome>) {
  if (RetStatus === DONE) return
  const problem = shut.includes(RetStatus) ? 'REFUSED' : RetStatus === BUSY ? 'UNREACHED' : 'WRONG'
  throw new ServiceError(problem, StrRetStatus ?? '', spent.includes(RetStatus) ? UNPAID : 0)
}

/** It answers this with the id of the call, or else with one of the numbers that say why not. */
const MOST_STATUS = 999

/** It writes numbers of the country in several ways, and those of services without one. */
function readSender(sender: string) {
  const digits = sender.replace(/\D/g, '').replace(/^00/, '')
  const mobile = /^(?:98|0)?(9\d{9})$/.exec(digits)?.[1]
  return mobile ? `+98${mobile}` : digits || sender
}

/** Its clock is that of Tehran, and says so nowhere. */
function readTime(said?: string | null) {
  const time = Date.parse(said && !/(?:Z|[+-]\d\d:\d\d)$/.test(said) ? `${said}+03:30` : (said ?? ''))
  return Number.isNaN(time) ? undefined : new Date(time).toISOString()
}

export function openFarapayamak(settings: Pick<Settings, 'CHANNEL_SERVICES'>): SmsProvider {
  const ask = ({ key }: SmsAccess, method: string, form: Record<string, string> = {}) =>
    askService(settings, 'FARAPAYAMAK', `/api/SendSMS/${method}`, {
      method: 'POST',
      form: { username: key.username ?? '', password: key.apiKey ?? '', ...form },
    })
  async function askOne(account: SmsAccess, method: string, form?: Record<string, string>) {
    const said = outcome.parse(await ask(account, method, form))
    checkOutcome(said)
    return said.Value ?? ''
  }
  async function askList(account: SmsAccess, method: string, form?: Record<string, string>) {
    const { MyBase, Data } = listing.parse(await ask(account, method, form))
    checkOutcome(MyBase)
    return Data ?? []
  }

  return {
    async check(account) {
      const found = await askList(account, 'GetUserNumbers')
      const lines = found.flatMap(each => z.object({ Number: text }).safeParse(each).data?.Number ?? [])
      const amount = await askOne(account, 'GetCredit').catch(() => '')
      return { lines, balance: amount ? { amount, unit: 'SMS' } : null }
    },

    async send(account, to, text) {
      const form = { to: to.replace(/^\+/, ''), from: account.line ?? '', text, isflash: 'false' }
      return { external_id: await askOne(account, 'SendSMS', form) }
    },

    // Its own service lines send these.
    async sendPattern(account, to, { id: bodyId, values }) {
      const text = values.map(value => value.replaceAll(';', ',')).join(';')
      const form = { to: to.replace(/^\+/, ''), text, bodyId }
      return { external_id: await askOne(account, 'BaseServiceNumber', form) }
    },

    // Where it speaks it is only asked in XML.
    async speak({ key, line = '' }, to, text) {
      const method = 'SendSMSWithSpeechText'
      const asked = {
        username: key.username ?? '',
        password: key.apiKey ?? '',
        smsBody: text,
        speechBody: text,
        from: line,
        to: to.replace(/^\+/, ''),
      }
      const fields = Object.entries(asked).map(([name, value]) => `<${name}>${escapeHtml(value)}</${name}>`)
      const said = await askService(settings, 'FARAPAYAMAK_VOICE', '/post/Voice.asmx', {
        method: 'POST',
        headers: { soapaction: `"${SPACE}${method}"` },
        xml: `<?xml version="1.0" encoding="utf-8"?><soap:Envelope xmlns:soap="http://schemas.xmlsoap.org/soap/envelope/"><soap:Body><${method} xmlns="${SPACE}">${fields.join('')}</${method}></soap:Body></soap:Envelope>`,
      })
      const external_id = new RegExp(`<${method}Result>\\s*(-?\\d+)\\s*<`).exec(String(said))?.[1]
      if (Number(external_id) > MOST_STATUS) return { external_id: external_id! }
      // Without an id nobody knows whether it calls, unless it says that it does not.
      if (external_id && Number(external_id) !== DONE) checkOutcome({ RetStatus: Number(external_id) })
      throw new ServiceError('LOST')
    },

    async lookUp(account, external_id) {
      const state = states[await askOne(account, 'GetDeliveries2', { recID: external_id })]
      return state && { external_id, state }
    },

    async readInbox(account, page) {
      const index = Number(page) || 0
      const form = { location: '1', from: '', index: String(index), count: String(PAGE) }
      const found = await askList(account, 'GetMessages', form)
      const next = index + found.length
      return {
        arrivals: found.flatMap(each => {
          const { data } = incoming.safeParse(each)
          if (!data) return []
          const sender = readSender(data.Sender)
          const from = { id: sender, ...(sender.startsWith('+') && { phone: sender }) }
          const at = readTime(data.SendDate)
          return { external_id: data.MsgID, from, line: data.Receiver, body: data.Body ?? '', files: [], at }
        }),
        next: found.length < PAGE || next >= MOST_INDEX ? '' : String(next),
      }
    },
  }
}
