import { readFile } from 'node:fs/promises'
import { expect, test } from 'vitest'
import { addDays } from '#common/core/days.ts'
import { ask, visit } from '#tests/journey.ts'

test('leave is asked for once, decided by a lead on a phone and then by whoever runs the workspace', async () => {
  const bea = await visit('/Attendance?section=leave', { person: 'bea' })
  const call = async (name: string, input: object) => {
    const answer = await ask(bea, 'ada', `/functions/${name}`, input)
    expect(answer).toBeTypeOf('object')
    return answer.data
  }
  await call('manageMembership', {
    workspace_id: 'workspace',
    membership_id: 'member-gil',
    action: 'change_role',
    role_id: 'workspace-user',
  })
  const emails = ['ada', 'bea', 'gil'].map(name => `${name}@example.com`)
  const { id: team_id } = await call('createTeam', { name: 'Crew', member_emails: emails })
  await call('updateTeam', { team_id, leaders: { add: [emails[0], emails[2]] } })

  const work_days = ['Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat', 'Sun']
  const schedule = { timezone: 'UTC', work_days, start_time: '09:00', end_time: '17:00', holidays: [] }
  await call('updateWellbeingSettings', { schedule })

  await bea.getByRole('button', { name: 'Request leave' }).click()
  const form = bea.getByRole('dialog', { name: 'Request leave' })
  await form.getByRole('tab', { name: 'Days' }).click()
  await form.getByRole('button', { name: 'From' }).click()
  const today = bea.locator('[aria-current="date"]')
  await today.click()
  await form.getByRole('button', { name: /^To\b/ }).click()
  await today.press('ArrowRight')
  await bea.locator('[role="grid"] :focus').press('ArrowRight')
  await bea.locator('[role="grid"] :focus').press('Enter')
  await form.getByRole('textbox', { name: 'Public reason' }).fill('In the mountains')
  await form.getByRole('textbox', { name: 'Private note' }).fill('With Ava')

  // The server has it, and nobody hears so.
  await bea.route('**/setLeave', async route => {
    await route.fetch()
    await route.abort()
  })
  await form.getByRole('button', { name: 'Send request' }).click()
  await form.getByRole('button', { name: 'Check original request' }).click()
  await bea.getByText('Leave request sent').waitFor()
  await bea.getByText('Waiting for a team manager: Ada, Gil').waitFor()
  expect(await bea.getByText('In the mountains').count()).toBe(1)
  if (process.env.SHOTS) await bea.screenshot({ path: '/tmp/e-asked.png' })

  const ada = await visit('/Attendance?section=leave', { person: 'ada' })
  await ada.getByRole('button', { name: 'Approve' }).waitFor()
  if (process.env.SHOTS) await ada.screenshot({ path: '/tmp/e-waiting.png' })

  const gil = await visit('/Inbox', { person: 'gil', width: 390 })
  await gil.getByText('Bea requested leave').first().click()
  await gil.getByRole('button', { name: 'Approve' }).waitFor()
  if (process.env.SHOTS) await gil.screenshot({ path: '/tmp/e-phone.png' })
  expect(await gil.getByText('With Ava').count()).toBe(0)
  await gil.getByRole('button', { name: 'Approve' }).click()
  await gil.getByText('Your team approval was recorded').waitFor()

  await ada.getByText('Approved by Gil').waitFor()
  await ada.getByText('With Ava').waitFor()

  // He plans the next five days with her, and sees that she is gone in three of them.
  const from = new Date().toISOString().slice(0, 10)
  const plan = new URLSearchParams({ planning: '1', p_view: 'workload', p_from: from, p_to: addDays(from, 4) })
  await gil.goto(`/Reports?${plan.toString()}&p_person=bea@example.com`)
  await gil.getByText('40 hr').waitFor()
  await ada.getByRole('button', { name: 'Approve' }).click()
  await ada.getByText('Leave accepted').waitFor()
  await gil.getByText('16 hr').waitFor()
  await bea.getByText('Approved by Ada').waitFor()
  if (process.env.SHOTS) await ada.screenshot({ path: '/tmp/e-away.png' })

  const { channel } = await call('createDM', { workspaceId: 'workspace', userId: 'bea@example.com' })
  await ada.goto(`/Chat?channel=${channel.id}`)
  await ada.getByText('Bea is on leave.').waitFor()
  await ada.getByRole('img', { name: 'On leave' }).first().waitFor()
  if (process.env.SHOTS) await ada.screenshot({ path: '/tmp/e-chat.png' })

  await ada.goto('/Calendar')
  await ada.getByRole('button', { name: 'New event' }).click()
  await ada.getByRole('button', { name: 'Add people' }).click()
  await ada.getByRole('option', { name: 'Bea' }).click()
  await ada.getByText('Bea is on leave then.').waitFor()
})

test('HR saves the leave of a year in Persian as a table that spreadsheet programs read rightly', async () => {
  const ada = await visit('about:blank', { person: 'ada', language: 'fa' })
  const day = `${new Date().getFullYear()}-12-27`
  const words = { note: '', description: '', publicReason: 'سفر به اصفهان' }
  const wish = { leaveType: 'DAILY', timeZone: 'Asia/Tehran', startDate: day, endDate: day, allowPastDates: true }
  await ask(ada, 'ada', '/functions/setLeave', { ...wish, ...words })
  await ada.goto('/Attendance?section=records')
  await ada.getByText('سفر به اصفهان').waitFor()
  if (process.env.SHOTS) await ada.screenshot({ path: '/tmp/e-records.png' })
  const [file] = await Promise.all([
    ada.waitForEvent('download'),
    ada.getByRole('button', { name: 'خروجی گرفتن' }).click(),
  ])
  const text = await readFile(await file.path(), 'utf8')
  expect(text.startsWith('\uFEFFsep=,\r\n"نام کارمند"')).toBe(true)
  expect(text).toMatch(/"Ada","ada@example.com","\w*","[۶۷] دی/)
})
