import { createHmac } from 'node:crypto'
import { z } from 'zod'
import { isSameSecret } from '#server/core/isSameSecret.ts'
import { askService, ServiceError } from '#server/core/outside/askService.ts'
import type { Receipt } from '#server/core/outside/messageService.ts'
import type { PhonebookPlace, SmsAccess, SmsProvider } from '#server/core/outside/smsProviders.ts'
import type { Settings } from '#server/core/settings.ts'

const states: Record<string, Receipt['state'] | undefined> = {
  accepted: 'ACCEPTED',
  queued: 'ACCEPTED',
  sending: 'ACCEPTED',
  sent: 'ACCEPTED',
  delivered: 'DELIVERED',
  undelivered: 'UNDELIVERABLE',
  failed: 'UNDELIVERABLE',
}
const message = z.object({
  sid: z.string().min(1),
  from: z.string(),
  to: z.string(),
  body: z.string().nullish(),
  status: z.string(),
  direction: z.string().optional(),
  date_created: z.string().nullish(),
  error_message: z.string().nullish(),
})
const numbers = z.object({
  incoming_phone_numbers: z.array(
    z.object({ phone_number: z.string(), capabilities: z.object({ sms: z.boolean().optional() }).optional() }),
  ),
  next_page_uri: z.string().nullish(),
})
const entry = z.object({ revision: z.string(), data: z.record(z.string(), z.unknown()) })
const MOST_PAGES = 10

/** What the service says of something that is not there, or has changed, or that it knows already. */
const unless =
  <Answer>(statuses: number[], answer: Answer) =>
  (error: unknown) => {
    if (error instanceof ServiceError && error.outcome === 'WRONG' && statuses.includes(error.status)) return answer
    throw error
  }

/** It signs the address that it calls, and after that all that it says, in the order of the names. */
function isSigned({ key, address }: SmsAccess, said: URLSearchParams, signature: string) {
  if (!key.authToken || !address) return false
  const names = [...new Set(said.keys())].toSorted()
  const text = address + names.flatMap(name => [name, ...new Set(said.getAll(name))]).join('')
  const right = createHmac('sha1', key.authToken).update(text).digest()
  return isSameSecret(Buffer.from(signature, 'base64'), right)
}

export function openTwilio(settings: Pick<Settings, 'CHANNEL_SERVICES'>): SmsProvider {
  const signIn = ({ key }: SmsAccess) => ({
    authorization: `Basic ${Buffer.from(`${key.apiKeySid}:${key.apiKeySecret}`).toString('base64')}`,
  })
  const ask = (account: SmsAccess, path: string, form?: Record<string, string>) =>
    askService(settings, 'TWILIO', path, { method: form ? 'POST' : 'GET', headers: signIn(account), form })
  const pathOf = ({ key }: SmsAccess) => `/2010-04-01/Accounts/${encodeURIComponent(key.accountSid ?? '')}`

  /** A phone book is a map there, and each entry an item of that. */
  const askMap = (
    account: SmsAccess,
    { serviceSid, mapSid }: PhonebookPlace,
    path = '',
    { headers, ...asked }: Parameters<typeof askService>[3] = {},
  ) =>
    askService(
      settings,
      'TWILIO_SYNC',
      `/v1/Services/${encodeURIComponent(serviceSid)}/Maps/${encodeURIComponent(mapSid)}${path}`,
      { ...asked, headers: { ...signIn(account), ...headers } },
    )
  const itemOf = (key: string) => `/Items/${encodeURIComponent(key)}`

  return {
    phonebooks: {
      async find(account, place) {
        const said = z.object({ unique_name: z.string().nullish() }).parse(await askMap(account, place))
        return { name: said.unique_name || place.mapSid }
      },
      async readEntry(account, place, key) {
        const said = await askMap(account, place, itemOf(key)).catch(unless([404], undefined))
        return said === undefined ? undefined : entry.parse(said)
      },
      async listEntries(account, place, page) {
        const said = z
          .object({
            items: z.array(entry.extend({ key: z.string() })),
            meta: z.object({ next_page_url: z.string().nullish() }),
          })
          .parse(await askMap(account, place, `/Items${page || '?PageSize=100'}`))
        const { next_page_url: next } = said.meta
        return { entries: said.items, next: next ? new URL(next).search : '' }
      },
      async writeEntry(account, place, key, { name, phone }, before) {
        const Data = JSON.stringify({ ...before?.data, name, phone })
        const written = before
          ? askMap(account, place, itemOf(key), {
              method: 'POST',
              headers: { 'if-match': before.revision },
              form: { Data },
            })
          : askMap(account, place, '/Items', { method: 'POST', form: { Key: key, Data } })
        // Somebody has changed it, taken it away, or made it first.
        return written.then(() => true).catch(unless(before ? [404, 412] : [409], false))
      },
      async removeEntry(account, place, key) {
        await askMap(account, place, itemOf(key), { method: 'DELETE' }).catch(unless([404], undefined))
      },
    },

    async check(account) {
      const lines: string[] = []
      let path = `${pathOf(account)}/IncomingPhoneNumbers.json?PageSize=1000`
      for (let page = 0; path && page < MOST_PAGES; page++) {
        const found = numbers.parse(await ask(account, path))
        for (const { phone_number, capabilities } of found.incoming_phone_numbers)
          if (capabilities?.sms !== false) lines.push(phone_number)
        path = found.next_page_uri ?? ''
      }
      // Not every key may read it.
      const said = await ask(account, `${pathOf(account)}/Balance.json`).catch(() => undefined)
      const { data } = z.object({ balance: z.string(), currency: z.string() }).safeParse(said)
      return { lines, balance: data ? { amount: data.balance, unit: data.currency } : null }
    },

    async send(account, to, text) {
      const form = { To: to, From: account.line ?? '', Body: text }
      const { sid } = message.pick({ sid: true }).parse(await ask(account, `${pathOf(account)}/Messages.json`, form))
      return { external_id: sid }
    },

    async lookUp(account, id) {
      const said = message.parse(await ask(account, `${pathOf(account)}/Messages/${encodeURIComponent(id)}.json`))
      const state = states[said.status]
      return state && { external_id: said.sid, state, problem: said.error_message ?? undefined }
    },

    hear(account, { body, headers }) {
      const said = new URLSearchParams(body.toString())
      if (!isSigned(account, said, String(headers['x-twilio-signature'] ?? ''))) return
      const [external_id, from, line] = ['MessageSid', 'From', 'To'].map(name => said.get(name) ?? '')
      if (!external_id || !from || !line) return { arrivals: [], receipts: [] }
      return {
        arrivals: [{ external_id, from: { id: from, phone: from }, line, body: said.get('Body') ?? '', files: [] }],
        receipts: [],
      }
    },

    async readInbox(account, page) {
      const to = account.line ? `&To=${encodeURIComponent(account.line)}` : ''
      const said = await ask(account, page || `${pathOf(account)}/Messages.json?PageSize=100${to}`)
      const { messages, next_page_uri } = z
        .object({ messages: z.array(message), next_page_uri: z.string().nullish() })
        .parse(said)
      return {
        arrivals: messages.flatMap(({ sid, from, to, body, direction, date_created }) =>
          direction === 'inbound'
            ? {
                external_id: sid,
                from: { id: from, phone: from },
                line: to,
                body: body ?? '',
                files: [],
                ...(date_created && { at: new Date(date_created).toISOString() }),
              }
            : [],
        ),
        next: next_page_uri ?? '',
      }
    },
  }
}
