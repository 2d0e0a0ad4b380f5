/*
 * Plays a website chat from both ends: 'nobody' is the visitor, known by a token, and Ada is the
 * colleague who answers. One queue and one gateway with low limits are set up first and serve all
 * tests, so conversations add up in the database and later tests find theirs by the text of its
 * last message. Because begun chats are counted per address, the tests spread them over several
 * addresses. The test that switches the gateway off has to stay last, since no chat can begin
 * there afterwards.
 */
import { randomBytes, randomUUID } from 'node:crypto'
import { expect, test, vi } from 'vitest'
import type { RecordOf } from '#common/core/records.ts'
import { limitsOf } from '#common/crm/messaging/channels/gatewayLimits.ts'
import type { VisitorChat } from '#common/crm/messaging/website-chat/functions.ts'
import admin from '#server/admin/feature.ts'
import configuration from '#server/crm/configuration/feature.ts'
import customers from '#server/crm/customers/feature.ts'
import channels from '#server/crm/messaging/channels/feature.ts'
import conversations from '#server/crm/messaging/conversations/feature.ts'
import messaging from '#server/crm/messaging/feature.ts'
import mail from '#server/crm/messaging/mail/feature.ts'
import chat from '#server/crm/messaging/website-chat/feature.ts'
import operations from '#server/crm/operations/feature.ts'
import properties from '#server/crm/properties/feature.ts'
import records from '#server/crm/records/feature.ts'
import tickets from '#server/crm/records/tickets/feature.ts'
import workspaces from '#server/workspaces/feature.ts'
import { named, openTestDoor } from '#tests/door.ts'

const { call, door, endWaits } = await openTestDoor(
  [
    admin,
    configuration,
    customers,
    properties,
    workspaces,
    records,
    tickets,
    operations,
    messaging,
    mail,
    conversations,
    channels,
    chat,
  ],
  { PROXIES: '1' },
)
let last = 0
/**
 * The address travels in the forwarding header, which goes with the PROXIES setting above. Passing
 * undefined falls back to the default address.
 */
async function ask(person: string, name: string, input: object, address = '192.0.2.1') {
  const headers = { ...named(String(++last)), 'x-forwarded-for': address }
  const answer = await call(person, `POST /functions/${name}`, input, headers)
  return typeof answer === 'string' ? answer : answer.data
}
const queue = await ask('ada', 'configureQueue', { name: 'Support', timezone: 'UTC' })
/**
 * Three chats, three messages and 2048 bytes are low enough to be exceeded with a handful of
 * requests. The other limits, such as `sessionHours`, keep their defaults.
 */
const limits = { ...limitsOf(), newSessionsPerIpHour: 3, messagesPerMinute: 3, attachmentBytes: 2048 }
const gateway = {
  name: 'Shop',
  origin: 'https://shop.test',
  outward_label: 'Shop "Support"',
  locale: 'auto',
  enabled: true,
  queue_id: queue.id,
  owner_email: 'ada@example.com',
  team_id: null,
  limits,
}
/**
 * The revision is kept for the last test, which has to send it along when it changes this gateway.
 */
const { id: gateway_id, record_revision: revision } = await ask('ada', 'saveGateway', gateway)
const place = { workspace: 'workspace', gateway_id }
/**
 * 32 random bytes become 43 characters that need no escaping. The token alone identifies a visitor
 * later on, as reading and writing name no gateway.
 */
const newToken = () => randomBytes(32).toString('base64url')
/**
 * Each call makes a fresh message id unless one is passed in, which is how a test repeats the very
 * same message.
 */
const begin = (token: string, body = 'Hello', address?: string, message_id = randomUUID()) =>
  ask('nobody', 'beginWebsiteChat', { ...place, token, message_id, body }, address)
const write = (token: string, body: string, files?: string[], message_id = randomUUID()) =>
  ask('nobody', 'writeToWebsiteChat', { token, message_id, body, files })
/**
 * The declared type covers success only; a failure still arrives as a string, as the check for
 * LINK_EXPIRED shows.
 */
const read = (token: string): Promise<VisitorChat> => ask('nobody', 'readWebsiteChat', { token })
const find = async (kind: string): Promise<RecordOf<'CrmConversation'>[]> => call('ada', `GET /entities/${kind}`)

test('only the website of a gateway can show its chat, and the page names no colleague', async () => {
  const page = await door.inject(`/api/crm/website-chat/workspace/${gateway_id}`)
  // The pattern is anchored at the end, so no further source may follow the shop's origin in the
  // header.
  expect(page.headers['content-security-policy']).toMatch(/frame-ancestors https:\/\/shop\.test$/)
  // The label contains double quotes, which must reach the page escaped so that they cannot end an
  // attribute or a string.
  expect(page.body).toContain('&#34;Support&#34;')
  expect(page.body).not.toMatch(/ada@|Ada/)
  for (const origin of ['http://shop.test', 'https://shop.test/page', 'https://*.test', "https://a.test 'self'", '*'])
    expect(await ask('ada', 'saveGateway', { ...gateway, origin })).toBe('400 WRONG_INPUT')
})

test('a visitor and a colleague write to each other, and each message is there once', async () => {
  const token = newToken()
  const message_id = randomUUID()
  await begin(token, 'Is it in stock?', undefined, message_id)
  await begin(token, 'Is it in stock?', undefined, message_id) // nobody heard the answer
  // Both calls carried the same token and message id, so they make one conversation. This also
  // relies on no earlier test having begun a chat.
  const [conversation, ...others] = await find('CrmConversation')
  expect(others).toEqual([])
  expect(conversation).toMatchObject({ channel: 'WEBSITE', is_waiting: true })

  const answer = { conversation_id: conversation!.id, body: 'Yes, three of them.' }
  const { id } = await ask('ada', 'answerConversation', answer)
  const { messages } = await read(token)
  expect(messages[0]).toMatchObject({ message_id }) // by which the browser knows that it has arrived
  // The colleague's message counts as new until the visitor confirms it; the visitor's own message
  // carries no such mark.
  expect(messages.map(({ body, isMine, isNew }) => [body, isMine, isNew])).toEqual([
    ['Is it in stock?', true, undefined],
    ['Yes, three of them.', false, true],
  ])
  expect(JSON.stringify(messages)).not.toMatch(/ada@|Ada/)
  // Confirming is what turns the answer into a delivered one; having read it above is not enough
  // for this check.
  expect(await ask('nobody', 'confirmWebsiteMessages', { token, message_ids: [id] })).toEqual({ confirmed: 1 })
  expect(await call('ada', `GET /entities/CrmMessage/${id}`)).toMatchObject({ state: 'DELIVERED' })

  // Once the visitor has left, an answer would reach nobody.
  vi.useFakeTimers({ now: Date.now() + (limits.sessionHours + 1) * 3_600_000, toFake: ['Date'] })
  // The clock now stands one hour past the end of the session. Only Date is faked, so the timers
  // that requests may depend on keep running.
  expect(await ask('ada', 'answerConversation', answer)).toBe('409 CRM_CONVERSATION_CLOSED')
  // Real time has to return before the next chat, or it would begin in the future.
  vi.useRealTimers()

  const stranger = newToken()
  await begin(stranger, 'Hello')
  expect((await read(stranger)).messages).toHaveLength(1)
  // A token confirms only messages of its own chat. A foreign id is no error, it just counts as 0.
  expect(await ask('nobody', 'confirmWebsiteMessages', { token: stranger, message_ids: [id] })).toEqual({
    confirmed: 0,
  })
  expect(await read(newToken())).toBe('404 LINK_EXPIRED')
})

test('an answer that a visitor has not fetched before they left has not arrived, and their ticket waits again', async () => {
  const token = newToken()
  await begin(token, 'Do you repair lamps?', '192.0.2.20')
  // Earlier conversations are still in the database, so the text of the first message has to be
  // unique among the tests.
  const conversation = (await find('CrmConversation')).find(({ last }) => last?.body === 'Do you repair lamps?')!
  const customer = await ask('ada', 'saveCustomer', { kind: 'PERSON', name: 'Sara', contact_points: [] })
  const made = { conversation_id: conversation.id, title: 'Lamp', customer_id: customer.id, queue_id: queue.id }
  await ask('ada', 'makeConversationTicket', made)
  // The visitor never reads in this test, so this answer stays unfetched until the chat ends.
  await ask('ada', 'answerConversation', { conversation_id: conversation.id, body: 'Yes, we do.' })
  const standing = () => call('ada', `GET /entities/CrmConversation/${conversation.id}`)
  expect(await standing()).toMatchObject({ is_waiting: null, lost_as: null })
  // Ends the wait for the end of the chat early, without moving the clock.
  await endWaits('endOfWebsiteChat')
  // What follows the wait runs on its own, so the state is polled until the ticket waits again.
  await expect.poll(standing).toMatchObject({ is_waiting: true, lost_as: 'UNDELIVERABLE' })
})

test('nobody waits for an answer in a chat that its visitor has left, unless a ticket says how to reach them', async () => {
  // The first chat stays without a ticket and the second gets one; that is the only difference
  // between them when both end.
  const chats: RecordOf<'CrmConversation'>[] = []
  for (const body of ['Do you open on Fridays?', 'Do you mend chairs?']) {
    await begin(newToken(), body, '192.0.2.21')
    chats.push((await find('CrmConversation')).find(({ last }) => last?.body === body)!)
  }
  const customer = await ask('ada', 'saveCustomer', { kind: 'PERSON', name: 'Mina', contact_points: [] })
  const made = { conversation_id: chats[1]!.id, title: 'Chair', customer_id: customer.id, queue_id: queue.id }
  await ask('ada', 'makeConversationTicket', made)
  // Here the clock moves as well and stays ahead until the end, because the first chat's ticket
  // must be made after its session is over.
  vi.useFakeTimers({ now: Date.now() + (limits.sessionHours + 1) * 3_600_000, toFake: ['Date'] })
  await endWaits('endOfWebsiteChat')
  const waiting = async () => {
    const found = await find('CrmConversation')
    return chats.map(({ id }) => !!found.find(chat => chat.id === id)!.is_waiting)
  }
  await expect.poll(waiting).toEqual([false, true])
  // Also if somebody makes it only then.
  await ask('ada', 'makeConversationTicket', { ...made, title: 'Friday', conversation_id: chats[0]!.id })
  // No polling is needed: making the ticket has already set the chat waiting again by the time the
  // call answers.
  expect(await waiting()).toEqual([true, true])
  vi.useRealTimers()
})

test('nobody begins or writes more than the gateway allows, and the others write on', async () => {
  // The index is appended as text, giving ::10, ::11, ::12 and ::13. These four addresses share
  // one /64 network and are counted as one visitor address, so the fourth chat is refused.
  const address = '2001:db8:1:2::1'
  const tokens = Array.from({ length: 4 }, newToken)
  const begun = []
  for (const [at, token] of tokens.entries()) begun.push(await begin(token, 'Hello', address + at))
  // Turned into strings, successful answers all read '[object Object]' while a failure keeps its
  // text, so one comparison covers all four.
  expect(begun.map(String)).toEqual([...Array(3).fill('[object Object]'), '429 CRM_CHATS_FULL'])
  const written = []
  // The writes go one after another, and only the last is checked: with three messages a minute
  // the fourth is too many, whether or not the opening message counts.
  for (let time = 0; time < 4; time++) written.push(await write(tokens[0]!, 'Hello?'))
  expect(written.at(-1)).toBe('429 CRM_CHAT_FAST')
  // This uses another chat, whose allowance the first has not touched. The text is refused for its
  // length, and the next message still goes through.
  expect(await write(tokens[1]!, 'x'.repeat(8001))).toBe('400 WRONG_INPUT')
  expect(await write(tokens[1]!, 'Still there?')).toMatchObject({ body: 'Still there?' })
})

test('visitors send files of their own, no larger than they may be, and colleagues read them', async () => {
  const token = newToken()
  await begin(token, 'Here it comes', '192.0.2.9')
  const { upload_grant } = await ask('nobody', 'grantChatFiles', { token })
  async function upload(size: number) {
    const form = new FormData()
    form.append('purpose', 'visitor_file')
    form.append('file', new File(['x'.repeat(size)], 'note.txt', { type: 'text/plain' }))
    // Response encodes the form as multipart. The body and the content type must come from the
    // same object, because the header names the boundary used in the body.
    const sent = new Response(form)
    const payload = Buffer.from(await sent.arrayBuffer())
    const headers = {
      'content-type': sent.headers.get('content-type')!,
      'content-length': String(payload.length),
      'x-upload-grant': upload_grant,
    }
    const answer = await door.inject({ method: 'POST', url: '/api/uploads', headers, payload })
    return answer.json() as { code?: string; file_url: string }
  }
  // The gateway allows 2048 bytes, so 3000 are too many and 1000 pass.
  expect(await upload(3000)).toMatchObject({ code: 'FILE_TOO_LARGE' })
  const { file_url } = await upload(1000)
  // A message may have an empty text as long as it brings a file.
  expect(await write(token, '', [file_url])).toMatchObject({ files: [{ name: 'note.txt', size: 1000 }] })
  const readBy = async (person: string) =>
    (await door.inject({ url: file_url, headers: { authorization: `Bearer ${person}` } })).statusCode
  // Ada owns the gateway and can open the file, while for Bea it does not seem to exist.
  expect([await readBy('ada'), await readBy('bea')]).toEqual([200, 404])

  const thief = newToken()
  await begin(thief, 'Mine too', '192.0.2.10')
  // Knowing the address of a file is not enough to send it: this one belongs to the other
  // visitor's chat.
  expect(await write(thief, '', [file_url])).toBe('409 CRM_CHAT_FILES')
})

test('once a gateway is switched off, nobody begins there, and whoever has begun goes on', async () => {
  const token = newToken()
  await begin(token, 'Hello', '192.0.2.20')
  // With id and revision this changes the shared gateway instead of adding another one.
  expect(await ask('ada', 'saveGateway', { ...gateway, id: gateway_id, revision, enabled: false })).toMatchObject({
    enabled: false,
  })
  expect(await begin(newToken(), 'Hello', '192.0.2.21')).toBe('409 CRM_CHAT_CLOSED')
  // The chat began before the switch, so its token keeps working although new chats are refused.
  expect(await write(token, 'One more thing')).toMatchObject({ isMine: true })
})
