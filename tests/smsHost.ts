import { createHmac } from 'node:crypto'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { text } from 'node:stream/consumers'

/** What opens the accounts of this host, and the lines that they have. */
export const smsKeys = {
  FARAPAYAMAK: { username: 'linden', apiKey: 'a-secret-of-linden' },
  TWILIO: { accountSid: `AC${'1'.repeat(32)}`, apiKeySid: `SK${'2'.repeat(32)}`, apiKeySecret: 'only-for-texts' },
}
export const twilioToken = 'a'.repeat(32)
export const smsLines = { FARAPAYAMAK: ['30001', '30002'], TWILIO: ['+15550001'] }
type Provider = keyof typeof smsKeys

/** One of these accounts, as a workspace has it that writes from all its lines. What opens it is a secret beside that. */
export const panelOf = (provider: Provider) => ({
  provider,
  name: 'Texts',
  accountName: Object.values(smsKeys[provider])[0]!,
  enabled: true,
  senderLines: smsLines[provider],
  allowedSenderLines: smsLines[provider],
  noticeLine: null,
  verifiedAt: new Date().toISOString(),
  balance: null,
  status: 'CONNECTED' as const,
  owner_email: 'ada@example.com',
  team_id: null,
})

interface Text {
  id: string
  from: string
  to: string
  text: string
  at: Date
  /** As the provider names how far it has come. */
  status: string
}

export interface Said {
  service: string
  to: string
  text: string
  /** The line from which it came. */
  from?: string
}

/** `arrive`: takes a text, and then answers, or loses the answer. */
type Arrive = (said: Said, response: ServerResponse, answer: object | string, status?: number) => void
/** A string is XML. */
type Send = (response: ServerResponse, status: number, answer: object | string) => void

/** Answers like providers of text messages. */
export function openSmsHost(send: Send, arrive: Arrive) {
  const inboxes: Record<Provider, Text[]> = { FARAPAYAMAK: [], TWILIO: [] }
  const sent = new Map<string, Text>()
  let last = 100_000

  function keep(prefix: string, from: string, to: string, body: string, status: string): Text {
    const kept = { id: `${prefix}${++last}`, from, to, text: body, at: new Date(), status }
    return kept
  }

  function answerFarapayamak(path: string, form: URLSearchParams, response: ServerResponse) {
    const { username, apiKey } = smsKeys.FARAPAYAMAK
    const isList = /GetMessages|GetUserNumbers/.test(path)
    const say = (RetStatus: number, Value: string, Data?: object[]) => {
      const base = { Value, RetStatus, StrRetStatus: RetStatus === 1 ? 'Ok' : Value }
      return isList ? { MyBase: base, Data } : base
    }
    if (form.get('username') !== username || form.get('password') !== apiKey)
      return send(response, 200, say(0, 'InvalidUser'))
    const method = path.split('/').at(-1)
    if (method === 'GetUserNumbers')
      return send(
        response,
        200,
        say(
          1,
          '',
          smsLines.FARAPAYAMAK.map(Number => ({ Number })),
        ),
      )
    if (method === 'GetCredit') return send(response, 200, say(1, '1250'))
    if (method === 'GetDeliveries2')
      return send(response, 200, say(1, sent.get(form.get('recID') ?? '')?.status ?? '100'))
    if (method === 'GetMessages') {
      const [index, count] = [Number(form.get('index')), Number(form.get('count'))]
      const page = inboxes.FARAPAYAMAK.toReversed().slice(index, index + count)
      const data = page.map(({ id, from, to, text: Body, at }) => ({
        MsgID: Number(id),
        Sender: from.replace('+', ''),
        Receiver: to,
        Body,
        SendDate: new Date(at.getTime() + 3.5 * 3_600_000).toISOString().slice(0, -1),
      }))
      return send(response, 200, say(1, '', data))
    }
    if (method === 'BaseServiceNumber') {
      const own = keep('', '', form.get('to') ?? '', `${form.get('bodyId')}: ${form.get('text')}`, '0')
      sent.set(own.id, own)
      return arrive({ service: 'FARAPAYAMAK', to: `+${own.to}`, text: own.text }, response, say(1, own.id))
    }
    if (method !== 'SendSMS') return send(response, 404, {})
    const [from = '', to = '', body = ''] = ['from', 'to', 'text'].map(name => form.get(name) ?? '')
    if (!smsLines.FARAPAYAMAK.includes(from)) return send(response, 200, say(5, 'InvalidNumber'))
    const own = keep('', from, to, body, '0')
    sent.set(own.id, own)
    return arrive({ service: 'FARAPAYAMAK', to: `+${to}`, text: body, from }, response, say(1, own.id))
  }

  /** It is asked in XML to call somebody, and answers so. */
  function answerVoice(path: string, asked: string, response: ServerResponse) {
    const [, method, space] = /<soap:Body><(\w+) xmlns="([^"]+)">/.exec(asked) ?? []
    if (path !== '/post/Voice.asmx' || method !== 'SendSMSWithSpeechText') return send(response, 404, '')
    const fields = new Map(
      [...asked.matchAll(/<(\w+)>([^<]*)<\/\1>/g)].map(([, name, value = '']) => [
        name,
        value.replace(/&#(\d+);/g, (_, code) => String.fromCharCode(Number(code))),
      ]),
    )
    const say = (result: string) =>
      `<?xml version="1.0" encoding="utf-8"?><soap:Envelope xmlns:soap="http://schemas.xmlsoap.org/soap/envelope/"><soap:Body><${method}Response xmlns="${space}"><${method}Result>${result}</${method}Result></${method}Response></soap:Body></soap:Envelope>`
    const { username, apiKey } = smsKeys.FARAPAYAMAK
    if (fields.get('username') !== username || fields.get('password') !== apiKey) return send(response, 200, say('0'))
    const [from = '', to = '', text = ''] = ['from', 'to', 'speechBody'].map(name => fields.get(name))
    if (!smsLines.FARAPAYAMAK.includes(from)) return send(response, 200, say('5'))
    return arrive({ service: 'FARAPAYAMAK_VOICE', to: `+${to}`, text, from }, response, say(String(++last)))
  }

  const asTwilio = ({ id: sid, from, to, text: body, at, status }: Text) => ({
    sid,
    from,
    to,
    body,
    status,
    date_created: at.toUTCString(),
    error_message: null,
    direction: status === 'received' ? 'inbound' : 'outbound-api',
  })
  function answerTwilio(
    path: string,
    form: URLSearchParams,
    { method, headers, url }: IncomingMessage,
    response: ServerResponse,
  ) {
    const { accountSid, apiKeySid, apiKeySecret } = smsKeys.TWILIO
    const right = Buffer.from(`${apiKeySid}:${apiKeySecret}`).toString('base64')
    if (headers.authorization !== `Basic ${right}`) return send(response, 401, { message: 'Authenticate' })
    const own = path.replace(`/2010-04-01/Accounts/${accountSid}/`, '')
    if (own === path) return send(response, 404, { message: 'The requested resource was not found' })
    if (own === 'IncomingPhoneNumbers.json') {
      const incoming_phone_numbers = smsLines.TWILIO.map(phone_number => ({
        phone_number,
        capabilities: { sms: true },
      }))
      return send(response, 200, { incoming_phone_numbers, next_page_uri: null })
    }
    if (own === 'Balance.json') return send(response, 200, { balance: '12.50', currency: 'USD' })
    if (own !== 'Messages.json') {
      const found = sent.get(own.replace(/^Messages\/|\.json$/g, ''))
      return found ? send(response, 200, asTwilio(found)) : send(response, 404, { message: 'Not found' })
    }
    if (method === 'GET') {
      const asked = new URLSearchParams(url?.split('?')[1])
      const [size, page] = [Number(asked.get('PageSize')), Number(asked.get('Page'))]
      const messages = inboxes.TWILIO.toReversed().slice(page * size, (page + 1) * size)
      const next_page_uri =
        (page + 1) * size < inboxes.TWILIO.length ? `${path}?PageSize=${size}&Page=${page + 1}` : null
      return send(response, 200, { messages: messages.map(asTwilio), next_page_uri })
    }
    const [from = '', to = '', body = ''] = ['From', 'To', 'Body'].map(name => form.get(name) ?? '')
    if (!smsLines.TWILIO.includes(from)) return send(response, 400, { message: 'The From number is not yours' })
    const kept = keep('SM', from, to, body, 'queued')
    sent.set(kept.id, kept)
    return arrive({ service: 'TWILIO', to, text: body, from }, response, asTwilio(kept), 201)
  }

  return {
    knows: (service: string): service is Provider | 'FARAPAYAMAK_VOICE' =>
      service in smsKeys || service === 'FARAPAYAMAK_VOICE',
    async answer(
      service: Provider | 'FARAPAYAMAK_VOICE',
      path: string,
      request: IncomingMessage,
      response: ServerResponse,
    ) {
      const asked = await text(request)
      if (service === 'FARAPAYAMAK_VOICE') return answerVoice(path, asked, response)
      const form = new URLSearchParams(asked)
      return service === 'TWILIO'
        ? answerTwilio(path, form, request, response)
        : answerFarapayamak(path, form, response)
    },
    /** What the provider calls the last text to a number. */
    findSent: (to: string) => [...sent.values()].findLast(text => text.to.replace('+', '') === to.replace('+', ''))?.id,
    /** The provider learns later what has become of a text: `status` in its own words. */
    report: (id: string, status: string) => void (sent.get(id)!.status = status),
    /** Somebody writes to a line. Twilio calls us then: with this, at the address that it knows. */
    write(service: Provider, { from, to, body, at }: { from: string; to: string; body: string; at?: Date }) {
      const own = keep(service === 'TWILIO' ? 'SM' : '', from, to, body, 'received')
      inboxes[service].push({ ...own, at: at ?? own.at })
      return (address: string, token = twilioToken) => {
        const said = { Body: body, From: from, MessageSid: own.id, To: to }
        const text = address + Object.entries(said).flat().join('')
        return {
          body: new URLSearchParams(said).toString(),
          headers: {
            'content-type': 'application/x-www-form-urlencoded',
            'x-twilio-signature': createHmac('sha1', token).update(text).digest('base64'),
          },
        }
      }
    },
  }
}
