/*
 * Tests website chats and message templates in the browser, with one server for the whole file.
 * Visitors and administrators act mostly through direct function calls, while the person under
 * test clicks through the pages. The first test follows a chat from its first message through a
 * ticket, a paused clock and a confirmed reply; the others cover two edits of one template that
 * cross, and a chat that stays hidden from somebody outside its connection.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import { limitsOf } from '#common/crm/messaging/channels/gatewayLimits.ts'
import { noServiceGoals } from '#common/crm/operations/serviceGoals.ts'
import { openCrmServer } from '#tests/crmServer.ts'
import { ask, visit } from '#tests/journey.ts'

let server: Awaited<ReturnType<typeof openCrmServer>>
beforeAll(async () => {
  server = await openCrmServer()
})
afterAll(() => server?.stop())

/**
 * Both visitor messages of the first test carry this token, and nothing else in the second one
 * says which chat it belongs to.
 */
const token = 'a'.repeat(43)

test('a chat becomes one ticket though the answer is lost, and its time stands still until the customer has answered', async () => {
  // The blank page is enough to send requests from. The person is given with each call, so this
  // one page also speaks for ada and for the visitor.
  const bea = await visit('about:blank', { person: 'bea' }, server)
  const call = async (person: string, name: string, input: object) =>
    (await ask(bea, person, `/functions/${name}`, input)).data
  const { id: queue_id } = await call('ada', 'configureQueue', {
    name: 'Support',
    timezone: 'UTC',
    service_goals: {
      ...noServiceGoals,
      serviceCalendar: { mode: 'ALWAYS', timezone: 'UTC' },
      resolutionGoalMinutes: 600,
    },
  })
  const { id: gateway_id } = await call('ada', 'saveGateway', {
    name: 'Shop',
    origin: 'https://shop.test',
    outward_label: 'Linden Support',
    locale: 'auto',
    enabled: true,
    queue_id,
    owner_email: 'bea@example.com',
    team_id: null,
    limits: limitsOf(),
  })
  // Each message gets a fresh id, so two calls are two messages and not a repeat of one. Extra
  // fields such as the gateway are needed only to begin the chat.
  const write = (name: string, body: string, more: object = {}) =>
    call('nobody', name, { token, message_id: crypto.randomUUID(), body, ...more })
  await write('beginWebsiteChat', 'My lamp flickers', { workspace: 'workspace', gateway_id })

  await bea.goto('/CRM?section=website-chat')
  await bea.getByRole('button', { name: /My lamp flickers/ }).click()
  await bea.getByRole('button', { name: 'Create original support ticket' }).click()
  const form = bea.getByRole('dialog')
  await form.getByLabel('Support ticket title').fill('Flickering lamp')
  await form.getByRole('combobox', { name: 'Customer' }).click()
  await bea.getByRole('option', { name: 'Linden' }).click()
  await form.getByRole('checkbox').check()
  // The request reaches the server and is carried out, and only its answer is dropped. The page
  // therefore cannot know whether the ticket exists.
  await bea.route('**/functions/makeConversationTicket', route => route.fetch().then(() => route.abort()))
  await form.getByRole('button', { name: 'Create original support ticket' }).click()
  await form.getByRole('button', { name: 'Check original request' }).waitFor()
  // The route is lifted before the reload, so that later requests of this kind get their answers
  // again.
  await bea.unroute('**/functions/makeConversationTicket')
  await bea.reload()
  await bea.getByRole('link', { name: 'Flickering lamp' }).waitFor()
  // One row proves that the lost answer led neither to a missing ticket nor to a second one.
  expect(await ask(bea, 'bea', '/entities/CrmRecord/filter', { query: { kind: 'TICKET' } })).toHaveLength(1)

  // The answer asks for something: nobody is late while the customer looks for it.
  await bea.getByRole('textbox', { name: 'Reply to Linden' }).fill('Which number stands below it?')
  await bea.getByRole('checkbox', { name: /asks the customer/ }).check()
  await bea.getByRole('button', { name: 'Send reply' }).click()
  await bea.getByRole('link', { name: 'Flickering lamp' }).click()
  const service = bea.getByRole('region', { name: 'Service commitment' })
  await service.getByText('Paused').waitFor()
  await write('writeToWebsiteChat', 'Number 12')
  await bea.getByRole('region', { name: 'Conversations' }).getByText('Number 12').first().waitFor()
  // The clock starts again once somebody confirms which received message is the answer, so the
  // test waits for that message first.
  await service.getByRole('button', { name: 'Confirm customer reply' }).click()
  const confirm = bea.getByRole('dialog', { name: 'Confirm customer reply' })
  await confirm.getByRole('combobox', { name: 'Received message' }).click()
  await bea.getByRole('option', { name: /Number 12/ }).click()
  await confirm.getByLabel('Evidence and reason').fill('The number is there')
  await confirm.getByRole('button', { name: 'Save decision' }).click()
  await service.getByText('Time is running').waitFor()

  // Whoever has answered there can go on at once.
  const reply = bea.getByRole('textbox', { name: 'Reply to Linden' })
  await reply.fill('Thank you.')
  await bea.getByRole('button', { name: 'Send reply' }).click()
  await bea.getByRole('button', { name: /You: Thank you/ }).waitFor()
  // The sent text has to be gone before the next is typed, or a late clearing could take the new
  // text with it. The value is polled because reading it does not wait.
  await expect.poll(() => reply.inputValue()).toBe('')
  // Filling waits until the field can be edited, so this line is itself the check and needs no
  // expectation after it.
  await reply.fill('It leaves today.')
})

test('whoever edits a template that somebody else has published meanwhile is told, and keeps their text', async () => {
  const ada = await visit('/CRM?section=templates', { person: 'ada' }, server)
  await ada.getByRole('button', { name: 'New template' }).first().click()
  const editor = ada.getByRole('dialog')
  await editor.getByLabel('Template name').fill('Hours')
  await editor.getByLabel('Template text').fill('We are here until 5.')
  await editor.getByRole('button', { name: 'Publish new version' }).click()
  // The same locator finds the next dialog too, so the first one has to be gone before the editor
  // is opened again.
  await editor.waitFor({ state: 'detached' })
  await ada.getByRole('button', { name: 'Edit' }).click()
  await editor.getByLabel('Template text').fill('We are here until 7.')
  // The query is empty and the first row is taken, which counts on this being the only template on
  // the server.
  const [template] = await ask(ada, 'ada', '/entities/CrmMessageTemplate/filter', { query: {} })
  // The revision is read after the editor was opened. This save is therefore up to date, and it is
  // the open editor that falls behind.
  const other = { id: template.id, name: 'Hours', body: 'We are here until 6.', revision: template.record_revision }
  await ask(ada, 'ada', '/functions/saveMessageTemplate', other)
  await editor.getByText('Somebody else has changed this too.').waitFor()
  expect(await editor.getByLabel('Template text').inputValue()).toBe('We are here until 7.')
  // Publishing again after the notice puts the kept text on top of the other one, so the history
  // holds 5, 6 and 7.
  await editor.getByRole('button', { name: 'Publish new version' }).click()
  await ada.getByText('We are here until 7.').waitFor()
  await ada.getByRole('button', { name: 'Version history' }).click()
  for (const text of ['until 5', 'until 6', 'until 7']) await ada.getByRole('dialog').getByText(text).waitFor()
})

test('whoever belongs to no connection finds no chat, by menu, search or address', async () => {
  const bea = await visit('about:blank', { person: 'bea' }, server)
  const call = async (person: string, name: string, input: object) =>
    (await ask(bea, person, `/functions/${name}`, input)).data
  const { id: queue_id } = await call('ada', 'configureQueue', { name: 'Repairs', timezone: 'UTC' })
  const gateway = { name: 'Other', origin: 'https://other.test', outward_label: 'Help', locale: 'auto', enabled: true }
  // Ada owns the connection and no team is named, which leaves bea without any part in it.
  const people = { queue_id, owner_email: 'ada@example.com', team_id: null, limits: limitsOf() }
  const { id: gateway_id } = await call('ada', 'saveGateway', { ...gateway, ...people })
  await call('nobody', 'beginWebsiteChat', {
    token: 'b'.repeat(43),
    message_id: crypto.randomUUID(),
    body: 'Confidential lamp',
    workspace: 'workspace',
    gateway_id,
  })
  // Read as ada, because bea needs the exact address of a chat that she could not find herself.
  const [message] = await ask(bea, 'ada', '/entities/CrmMessage/filter', { query: { body: 'Confidential lamp' } })
  await bea.goto(`/CRM?section=website-chat&all=1&conversation=${message.conversation_id}`)
  await bea.getByText('This chat is not there any more').waitFor()
  // Counted only after the notice has appeared; on a page still loading, zero would prove nothing.
  expect(await bea.getByText('Confidential').count()).toBe(0)
  await bea.keyboard.press('Control+K')
  await bea.getByRole('dialog').waitFor()
  await bea.keyboard.type('Confidential')
  await bea.getByText('Nothing found for “Confidential”').waitFor()
})
