import { afterAll, beforeAll, expect, test } from 'vitest'
import { type Server, openServer } from '#tests/app.ts'
import { ask, visit } from '#tests/journey.ts'

let server: Server
beforeAll(async () => {
  server = await openServer({ SMS: 'files' })
})
afterAll(() => server?.stop())

const bell = (count = 0) => (count ? `Notifications, ${count} unread` : 'Notifications')

test('a notification rings on every page of the person, and is quiet on all of them once it was read', async () => {
  const settings = await visit('/Settings?section=notifications', { person: 'ada' }, server)
  const elsewhere = await visit('/Inbox', { person: 'ada' }, server)
  await settings.getByRole('button', { name: 'Test', exact: true }).first().click()
  await settings.getByText('Test added to your notification Inbox.').waitFor()
  await settings.getByRole('button', { name: bell(1) }).waitFor()
  const row = elsewhere.getByRole('listitem').filter({ hasText: 'Notifications reach you here.' })
  await row.waitFor()

  await settings.getByRole('button', { name: bell(1) }).click()
  await settings.getByRole('button', { name: 'Mark all as read' }).click()
  await settings.getByText('All clear.').waitFor()
  await elsewhere.getByRole('button', { name: bell(), exact: true }).waitFor()
  await row.hover()
  await row.getByRole('button', { name: 'Clear' }).click()
  await row.waitFor({ state: 'detached' })
  await elsewhere.getByRole('tab', { name: 'Cleared' }).click()
  await row.waitFor()
})

test('whoever has turned chat messages off can still hear of one conversation, and finds it in the settings', async () => {
  const ada = await visit('/Settings?section=notifications', { person: 'ada' }, server)
  const { id } = (
    await ask(ada, 'ada', '/functions/createChatChannel', {
      workspace_id: 'workspace',
      type: 'GROUP',
      name: 'Garden',
      isPrivate: false,
    })
  ).data.channel
  expect(id).toBeTruthy()
  for (const way of ['In app', 'Web push']) await ada.getByLabel(`Chat messages, ${way}`).click()
  await ada.getByRole('button', { name: 'Save notifications' }).click()
  await ada.getByText('Notification settings saved').waitFor()

  const turnOn = async () => {
    await ada.getByRole('link', { name: 'Garden' }).click({ button: 'right' })
    await ada.getByRole('menuitem', { name: 'Notifications' }).click()
    await ada.getByRole('menuitemradio', { name: 'Mentions only' }).click()
  }
  await turnOn()
  await ada.getByRole('button', { name: 'Cancel' }).click()
  await turnOn()
  const question = ada.getByRole('dialog', { name: 'Turn on a notification exception?' })
  await question.getByText('Global settings have disabled In app, Device push notifications').waitFor()
  await question.getByRole('button', { name: 'Turn on exception' }).click()
  await ada.getByRole('button', { name: 'Chat notifications are off except: Garden' }).click()
  const garden = ada.getByRole('region', { name: 'Garden' })
  await garden.getByText('Only when I’m mentioned').waitFor()
  await garden.getByRole('switch', { name: 'Garden · In app', checked: true }).click()
  await garden.getByRole('switch', { name: 'Garden · In app', checked: false }).waitFor()
  await ada.getByRole('button', { name: 'Close' }).last().click()

  // Whoever hears everything again, and turns it off once more, has no exception left.
  await ada.getByLabel('Chat messages, Web push').click()
  await ada.getByRole('button', { name: 'Save notifications' }).click()
  await ada.getByRole('button', { name: 'Active exceptions: Garden' }).waitFor()
  await ada.getByLabel('Chat messages, Web push').click()
  await ada.getByRole('button', { name: 'Save notifications' }).click()
  await ada.getByRole('button', { name: 'Chat notification exceptions: No active exceptions' }).waitFor()
})

test('what others write counts on every device of the person, until they have read it on one', async () => {
  const phone = await visit('/Inbox', { person: 'ada', width: 390 }, server)
  const desk = await visit('/Spaces', { person: 'ada' }, server)
  const { channel } = (await ask(phone, 'bea', '/functions/createDM', { userId: 'ada@example.com' })).data
  const write = (bodyRich: string) =>
    ask(phone, 'bea', '/functions/sendChatMessage', { channelId: channel.id, client_request_id: bodyRich, bodyRich })
  await write('Are you there?')
  await phone.getByRole('link', { name: 'Chat (1)' }).waitFor()
  await write('It is about the garden.')
  const news = desk.getByRole('img', { name: '2 notifications for Bea' })
  await news.waitFor()

  await desk.getByRole('link', { name: 'Bea' }).click({ button: 'right' })
  await desk.getByRole('menuitem', { name: 'Mark read' }).click()
  await phone.getByRole('link', { name: 'Chat', exact: true }).waitFor()
  await news.waitFor({ state: 'detached' })
})
