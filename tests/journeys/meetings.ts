import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { addDays } from '#common/core/days.ts'
import { ask, readMailTo, visit } from '#tests/journey.ts'
import { senses } from '#tests/senses.ts'

const asAda = { headers: { authorization: 'Bearer ada', 'x-workspace-id': 'workspace' } }
const press = (page: Page, name: string) => page.getByRole('button', { name }).first().click()

/** Plans a meeting by the page, from now on in its dialog. */
async function plan(page: Page, title: string, people: string[]) {
  await press(page, 'Schedule meeting')
  const dialog = page.getByRole('dialog', { name: 'New meeting' })
  await dialog.getByLabel('Title').fill(title)
  await dialog.getByRole('combobox', { name: 'People to invite' }).click()
  for (const name of people) await page.getByRole('option', { name }).click()
  await page.keyboard.press('Escape')
  return dialog
}

test('people of two workspaces accept a weekly meeting, meet at its second date, and read later what was decided there', async () => {
  const ada = await visit('about:blank', { person: 'ada' })
  const { id } = await ask(ada, 'ada', '/workspaces', { name: 'Harbour' })
  await ada.request.post(`/api/workspaces/${id}/invites`, {
    headers: { authorization: 'Bearer ada', 'x-workspace-id': id },
    data: { workspace_id: id, email: 'una@example.com' },
  })
  const { token } = await readMailTo('una@example.com')
  await ask(ada, 'una', `/workspace-invites/${token}/accept`, {})

  await ada.goto('/Meet')
  const dialog = await plan(ada, 'Weekly sync', ['Bea', 'Una'])
  await dialog.getByText('More options').click()
  await dialog.getByRole('combobox', { name: 'Repeat' }).click()
  await ada.getByRole('option', { name: 'Weekly on' }).click()
  await dialog.getByRole('button', { name: 'Schedule' }).click()
  await ada.getByRole('article', { name: 'Weekly sync' }).getByText('2 without an answer').waitFor()

  const bea = await visit('/Meet', { person: 'bea' })
  const una = await visit('/Meet', { person: 'una', workspace: id })
  for (const page of [bea, una]) await press(page, 'Accept: Weekly sync')
  await ada.getByRole('article', { name: 'Weekly sync' }).getByText('3 accepted').waitFor()
  const room = ada.getByRole('article', { name: 'Weekly sync' })
  await room.getByText('All dates').click()
  await room.getByRole('listitem').getByRole('button').nth(1).click()
  await room.getByRole('button', { name: 'Start' }).click()
  await press(ada, 'Join call')
  const live = bea.getByRole('listitem').filter({ hasText: 'Live now' })
  await live.getByRole('button', { name: 'Join: Weekly sync' }).click()
  await press(bea, 'Join call')
  await expect.poll(async () => (await senses(bea)).isHeard).toBe(true)

  await press(bea, 'Meeting chat')
  await bea.getByLabel('Message', { exact: true }).fill('Decision: matte paper')
  await press(bea, 'Send message')
  for (const page of [bea, ada]) await press(page, 'Hang up')
  await room.getByText('Decision: matte paper').waitFor()
  // Whoever is taken off keeps that, and loses the rest.
  const [{ id: meeting_id }] = await ask(ada, 'ada', '/entities/Meeting/filter', { query: { title: 'Weekly sync' } })
  await ask(ada, 'ada', '/functions/updateMeeting', { meeting_id, invitees: ['una@example.com'] })
  await bea.getByRole('region', { name: 'You were there' }).getByText('Weekly sync').click()
  await bea.getByText('You are no longer in this meeting.').waitFor()
  await bea.getByText('Decision: matte paper').waitFor()
})

test('somebody who was called into a planned meeting comes back in by themselves', async () => {
  const ada = await visit('/Meet', { person: 'ada' })
  await (await plan(ada, 'Budget', [])).getByRole('button', { name: 'Schedule' }).click()
  await ada.getByRole('article', { name: 'Budget' }).getByRole('button', { name: 'Start' }).click()
  await press(ada, 'Join call')
  const bea = await visit('/Meet', { person: 'bea' })
  await ada.getByRole('button', { name: /^People/ }).click()
  await press(ada, 'Call somebody in')
  await ada.getByRole('option', { name: 'Bea' }).click()
  await press(bea, 'Answer')
  await press(bea, 'Hang up')
  await press(bea, 'Join: Budget')
  await press(bea, 'Join call')
  await bea.getByRole('button', { name: 'Hang up' }).waitFor()
})

test('one date of a series moves, somebody is taken off, and both see so at once', async () => {
  const ada = await visit('/Meet', { person: 'ada' })
  const dialog = await plan(ada, 'Stand-up', ['Bea', 'Gil'])
  await dialog.getByText('More options').click()
  await dialog.getByRole('combobox', { name: 'Repeat' }).click()
  await ada.getByRole('option', { name: 'Weekly on' }).click()
  await dialog.getByRole('button', { name: 'Schedule' }).click()
  const bea = await visit('/Meet', { person: 'bea' })
  await press(bea, 'Accept: Stand-up')
  const gil = await visit('/Inbox', { person: 'gil' })
  await gil.getByText('Stand-up').first().waitFor()

  const room = ada.getByRole('article', { name: 'Stand-up' })
  await room.getByText('All dates').click()
  await room.getByRole('listitem').getByRole('button').nth(1).click()
  await press(ada, 'Edit meeting')
  const edit = ada.getByRole('dialog', { name: 'Change meeting' })
  await edit.getByLabel('Time', { exact: true }).fill('06:35')
  await edit.getByRole('combobox', { name: 'People to invite' }).click()
  await ada.getByRole('option', { name: 'Gil' }).click()
  await ada.keyboard.press('Escape')
  await edit.getByRole('button', { name: 'Save' }).click()

  await gil.getByText('Stand-up').first().waitFor({ state: 'detached' })
  await bea.getByText('Stand-up').first().click() // the room that is open may be another
  await bea.getByRole('article', { name: 'Stand-up' }).getByText('All dates').click() // it may be later than the next ones
  await bea.getByText('06:35').first().waitFor()

  // What invites to the series leads to its next date, also when the first one is gone.
  const [{ series_id }] = await ask(ada, 'ada', '/entities/Meeting/filter', { query: { title: 'Stand-up' } })
  await ask(ada, 'ada', '/functions/deleteMeeting', { meeting_id: series_id })
  await bea.goto(`/Meet?meeting=${series_id}`)
  await bea.getByRole('article', { name: 'Stand-up' }).getByText('06:35').first().waitFor()
  // An answer holds for all dates, and says so before.
  await press(bea, 'Decline invite')
  await press(bea, 'Decline all dates')
  await bea.getByText('All dates declined').waitFor()
})

test('with a waiting room a stranger reads why they wait, and comes in with the organizer', async () => {
  const ada = await visit('/Meet', { person: 'ada' })
  const dialog = await plan(ada, 'Interview', [])
  await dialog.getByText('More options').click()
  await dialog.getByRole('switch', { name: 'Guests wait until you are there' }).check()
  await dialog.getByRole('button', { name: 'Schedule' }).click()
  const link = await ada.getByRole('article', { name: 'Interview' }).getByLabel('Meeting link').inputValue()

  const guest = await visit(new URL(link).pathname)
  await guest.getByLabel('Your name').fill('Robin')
  await press(guest, 'Join the meeting')
  await guest.getByText('The meeting begins as soon as its organizer is there.').waitFor()
  await press(guest, 'Turn camera off')
  await press(ada, 'Start: Interview')
  await press(ada, 'Join call')
  await press(guest, 'Turn camera on') // they had thought better of it while they waited
})

test('a guest who is early reads when a meeting begins that was tried out before, and comes in as soon as it does', async () => {
  const ada = await visit('/Meet', { person: 'ada' })
  const dialog = await plan(ada, 'Opening', [])
  await dialog.getByRole('button', { name: 'Schedule' }).click()
  const room = ada.getByRole('article', { name: 'Opening' })
  const link = await room.getByLabel('Meeting link').inputValue()
  const { id } = (await (await ada.request.get('/api/entities/Meeting?title=Opening', asAda)).json())[0]
  await ask(ada, 'ada', '/functions/closeMeetingRoom', { meeting_id: id })

  const guest = await visit(new URL(link).pathname)
  await guest.getByLabel('Your name').fill('Robin')
  await guest.getByLabel('Your email').fill('robin@example.com')
  await press(guest, 'Join the meeting')
  await guest.getByText('You come in by yourself then.').waitFor()
  await press(ada, 'Start: Opening')
  await press(ada, 'Join call')
  await guest.getByRole('button', { name: 'Hang up' }).click({ timeout: 30_000 })
  await press(ada, 'Hang up')
  await room.getByRole('link', { name: 'robin@example.com' }).waitFor()
})

test('in Persian a meeting has its date in the Persian calendar', async () => {
  const page = await visit('/Meet', { person: 'bea', language: 'fa' })
  await press(page, 'برنامه‌ریزی جلسه')
  const dialog = page.getByRole('dialog')
  await dialog.getByLabel('عنوان').fill('گفتگو')
  await dialog.getByRole('button', { name: 'زمان‌بندی' }).click()
  const day = new Date(Date.now()).toLocaleDateString('fa', { month: 'short' })
  await page.getByRole('article', { name: 'گفتگو' }).getByText(day).first().waitFor()
})

test('the planned event of a sprint is held in one meeting with its team', async () => {
  const ada = await visit('about:blank', { person: 'ada' })
  const scrum = { enabled: true, team_emails: ['ada@example.com', 'bea@example.com'] }
  await ask(ada, 'ada', '/entities/Space', { id: 'harbour', name: 'Harbour', scrum })
  const day = (days: number) => addDays(new Date().toISOString().slice(0, 10), days)
  const plan = { space_id: 'harbour', name: 'First', start_date: day(0), end_date: day(6) }
  const { data: sprint } = await ask(ada, 'ada', '/functions/planSprint', plan)
  const event = { id: crypto.randomUUID(), type: 'daily', state: 'planned', date: day(1), notes: '' }
  await ask(ada, 'ada', '/functions/saveScrumEvent', { sprint_id: sprint.id, event })

  await ada.goto('/SpaceDetail?space_id=harbour')
  await ada.getByRole('tab', { name: 'Scrum events' }).click()
  await ada.getByRole('link', { name: 'Schedule meeting' }).click()
  const dialog = ada.getByRole('dialog', { name: 'New meeting' })
  expect(await dialog.getByLabel('Title').inputValue()).toBe('First · Daily Scrum')
  await dialog.getByRole('combobox', { name: 'Length' }).getByText('15 min').waitFor()
  await dialog.getByRole('button', { name: 'Schedule' }).click()
  await ada.getByRole('article', { name: 'First · Daily Scrum' }).getByText('Bea').first().waitFor()
  await ada.goto('/SpaceDetail?space_id=harbour')
  await ada.getByRole('tab', { name: 'Scrum events' }).click()
  await ada.getByRole('link', { name: 'Open meeting' }).click()
  await ada.getByRole('article', { name: 'First · Daily Scrum' }).waitFor()
})

test('whoever invites people with long names on a phone sees the whole field, and the whole list of people', async () => {
  const ada = await visit('about:blank', { person: 'ada', width: 390 })
  await ask(ada, 'bea', '/auth/user/update', { full_name: 'Beatrix von Hohenberg-Lindenthal' })
  await ada.goto('/Meet')
  const dialog = await plan(ada, 'Long names', ['Beatrix', 'Gil'])
  const field = dialog.getByRole('combobox', { name: 'People to invite' })
  await field.getByText('Beatrix').waitFor()
  const { x, width } = (await field.boundingBox())!
  expect(x).toBeGreaterThanOrEqual(0)
  expect(x + width).toBeLessThanOrEqual(390)
})
