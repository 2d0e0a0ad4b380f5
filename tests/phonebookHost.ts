import type { IncomingMessage, ServerResponse } from 'node:http'
import { text } from 'node:stream/consumers'
import { smsKeys } from '#tests/smsHost.ts'

/** The phone book that is there. */
export const phonebookPlace = { serviceSid: `IS${'3'.repeat(32)}`, mapSid: `MP${'4'.repeat(32)}` }

interface Entry {
  data: Record<string, unknown>
  revision: string
}
type Send = (response: ServerResponse, status: number, answer: object) => void

/** Answers like a provider that keeps phone books. `confirm` may lose the answer to what it has written. */
export function openPhonebookHost(send: Send, confirm: Send) {
  const entries = new Map<string, Entry>()
  let last = 0
  const write = (key: string, data: string) => {
    const kept = { data: JSON.parse(data) as Entry['data'], revision: String(++last) }
    entries.set(key, kept)
    return { key, ...kept }
  }

  async function answer(path: string, request: IncomingMessage, response: ServerResponse) {
    const { method, headers } = request
    const form = new URLSearchParams(await text(request))
    const { apiKeySid, apiKeySecret } = smsKeys.TWILIO
    if (headers.authorization !== `Basic ${Buffer.from(`${apiKeySid}:${apiKeySecret}`).toString('base64')}`)
      return send(response, 401, { message: 'Authenticate' })
    const map = `/v1/Services/${phonebookPlace.serviceSid}/Maps/${phonebookPlace.mapSid}`
    if (path === map) return send(response, 200, { sid: phonebookPlace.mapSid, unique_name: 'Customers' })
    const [, item, key = ''] = /^(\/Items)(?:\/(.+))?$/.exec(path.replace(map, '')) ?? []
    if (!item) return send(response, 404, { message: 'The requested resource was not found' })
    if (!key && method === 'GET') {
      const at = Number(new URL(request.url!, 'http://host').searchParams.get('PageToken'))
      const [item] = [...entries].slice(at, at + 1).map(([own, entry]) => ({ key: own, ...entry })) // one on each page
      const next_page_url = at + 1 < entries.size ? `https://sync.test${map}/Items?PageToken=${at + 1}` : null
      return send(response, 200, { items: item ? [item] : [], meta: { next_page_url } })
    }
    if (!key) {
      const own = form.get('Key') ?? ''
      if (entries.has(own)) return send(response, 409, { message: 'An Item with given key already exists in the Map' })
      return confirm(response, 201, write(own, form.get('Data') ?? ''))
    }
    const known = entries.get(decodeURIComponent(key))
    if (!known) return send(response, 404, { message: 'The requested resource was not found' })
    if (method === 'GET') return send(response, 200, { key, ...known })
    if (method === 'DELETE') {
      entries.delete(decodeURIComponent(key))
      response.writeHead(204).end()
      return
    }
    if (headers['if-match'] !== known.revision)
      return send(response, 412, { message: 'The revision does not match the expected revision' })
    return confirm(response, 200, write(decodeURIComponent(key), form.get('Data') ?? ''))
  }

  return {
    answer,
    entries: {
      all: () => [...entries.values()].map(({ data }) => data),
      /** Somebody else changes all of them. */
      change: (data: object) => {
        for (const [key, entry] of entries) write(key, JSON.stringify({ ...entry.data, ...data }))
      },
    },
  }
}
