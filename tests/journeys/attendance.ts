import { join } from 'node:path'
import { expect, onTestFinished, test } from 'vitest'
import { openDatabase } from '#server/core/database/database.ts'
import { startPostgres } from '#server/core/database/postgres.ts'
import { startServer } from '#tests/app.ts'
import { ask, makeFolder, visit } from '#tests/journey.ts'
import { leavePages, seedPerson } from '#tests/people.ts'

test('who is gone while they should work hears of it once, and who is on leave never', async () => {
  const { url: DATABASE_URL, stop } = await startPostgres(join(makeFolder(), 'database'))
  onTestFinished(stop)
  const server = await startServer({ DATABASE_URL })
  onTestFinished(() => server.stop())
  const database = await openDatabase('', DATABASE_URL)
  onTestFinished(database.close)
  const ada = await visit('about:blank', { person: 'ada' }, server)

  // Everybody works all the time, and Cem is away.
  await seedPerson(database, 'cem')
  await database.query(
    `insert into record (kind, id, home, parent, place, readers, author, doc, keys)
    select kind, 'member-cem', home, parent, place, array['ACCOUNT:cem'], author,
      doc || '{"user_id": "cem", "user_email": "cem@example.com"}', array['user_id:cem'] from record where id = 'member-bea'`,
  )
  await database.query(`update home set access = access + 1 where id = 'workspace'`)
  const today = new Date().toISOString().slice(0, 10)
  const time = { leaveType: 'DAILY', timeZone: 'UTC', startDate: today, endDate: today, allowPastDates: false }
  const wish = { ...time, note: '', description: '', publicReason: '' }
  const { request } = (await ask(ada, 'cem', '/functions/setLeave', wish)).data
  await ask(ada, 'ada', '/functions/approveLeaveRequest', { id: request.id, expectedRevision: request.revision })
  const work_days = ['Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat', 'Sun']
  const schedule = { timezone: 'UTC', work_days, start_time: '00:00', end_time: '24:00', holidays: [] }
  await ask(ada, 'ada', '/functions/updateWellbeingSettings', { schedule })

  await ada.goto('/Attendance?section=settings')
  await ada.getByRole('switch', { name: 'Online check' }).click()
  await ada.getByRole('button', { name: 'Save changes' }).click()
  await ada.getByText('Settings updated', { exact: true }).waitFor()

  // The first answer to Bea is lost, and she presses again.
  const bea = await visit('/Attendance', { person: 'bea' }, server)
  await bea.route('**/functions/clockAttendance', route => route.fetch().then(() => route.abort()), { times: 1 })
  await bea.getByRole('button', { name: 'Clock in' }).click()
  const answer = bea.waitForResponse('**/functions/clockAttendance')
  await bea.getByRole('button', { name: 'Try again' }).click()
  await (await answer).finished() // else she would be asked again
  await bea.getByRole('button', { name: 'Clock out' }).waitFor()

  // She closes her laptop for twenty minutes.
  await bea.goto('about:blank')
  await expect.poll(() => database.query(`select from presence where account = 'bea' and is_open`)).toEqual([])
  await leavePages(database, ['bea', 'cem'], 20)
  const look = () => database.query(`update job set due = now() where name = 'checkOnline'`)
  await look()
  const news = (person: string) => ask(ada, person, '/entities/InboxItem/filter', { query: { type: 'ONLINE_CHECK' } })
  await expect.poll(() => news('bea')).toHaveLength(1)
  await look()
  await expect
    .poll(() => database.query(`select from job where name = 'checkOnline' and due > now() and not begun`))
    .toHaveLength(1)

  await bea.goto('/Inbox')
  await bea.getByText('Bea, you have been offline for 20 minutes').waitFor()
  expect([await news('bea'), await news('cem')].map(({ length }) => length)).toEqual([1, 0])
  await bea.goto('/Attendance?section=hours')
  await bea.getByRole('button', { name: 'Clock out' }).click()
  await bea.getByRole('button', { name: 'Clock in' }).waitFor()
  expect(await ask(bea, 'bea', '/entities/AttendanceRecord/filter', {})).toMatchObject([{ status: 'COMPLETED' }])
})

test('whoever saves the settings keeps what a colleague has changed of them meanwhile', async () => {
  const ada = await visit('about:blank', { person: 'ada' })
  const hours = { timezone: 'UTC', work_days: ['Mon'], start_time: '09:00', end_time: '17:00', holidays: [] }
  const saveSchedule = (more = {}) =>
    ask(ada, 'ada', '/functions/saveWorkSchedule', { ...hours, default_calendar: 'gregorian', ...more })
  const check = { enabled: false, offlineMinutes: 15, channels: { notification: true, email: false, sms: false } }
  await saveSchedule()
  await ada.goto('/Attendance?section=settings')
  await ada.getByRole('button', { name: 'Tue' }).click()
  await ada.getByRole('switch', { name: 'Online check' }).click()
  await saveSchedule({ holidays: ['2027-03-21'] })
  const onlineCheck = { ...check, message: 'Where are you?' }
  await ask(ada, 'ada', '/functions/updateWellbeingSettings', { onlineCheck })
  await ada.getByText('Where are you?').waitFor()
  await ada.getByRole('button', { name: 'Holiday date 1' }).waitFor()
  await ada.getByRole('button', { name: 'Save changes' }).click()
  await ada.getByText('Settings updated', { exact: true }).waitFor()

  await ada.reload()
  await ada.getByRole('button', { name: 'Holiday date 1' }).waitFor()
  await ada.getByRole('button', { name: 'Tue', pressed: true }).waitFor()
  await ada.getByRole('switch', { name: 'Online check', checked: true }).waitFor()
  await ada.getByText('Where are you?').waitFor()
})
