import { afterAll, beforeAll, test } from 'vitest'
import { type Server, startServer } from '#tests/app.ts'
import { visit } from '#tests/journey.ts'

let server: Server
beforeAll(async () => {
  server = await startServer({ SMS: 'files' })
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
  await row.getByRole('button', { name: 'More for Ririda' }).click()
  await elsewhere.getByRole('menuitem', { name: 'Clear' }).click()
  await row.waitFor({ state: 'detached' })
  await elsewhere.getByRole('tab', { name: 'Cleared' }).click()
  await row.waitFor()
})
