import type { Page } from 'playwright-core'
import { expect, onTestFinished, test } from 'vitest'
import { addDays, type Day, toDayKey } from '#common/core/days.ts'
import { startServer } from '#tests/app.ts'
import { calendarKey, startCalendarServer } from '#tests/calendarServer.ts'
import { ask, visit } from '#tests/journey.ts'

const today = toDayKey(new Date())
/** A day of the next week, which begins on Monday. */
const nextWeek = (at: number) => addDays(today, 7 - ((new Date(today).getUTCDay() + 6) % 7) + at)
const stamp = (day: Day, hour: string) => `${day.replaceAll('-', '')}T${hour}0000Z`
const showNextWeek = async (page: Page) => {
  await page.getByRole('tab', { name: 'Week' }).click()
  await page.getByRole('button', { name: 'Later period' }).click()
}
const on = (page: Page, day: Day, title: string) =>
  page.locator(`section[data-day="${day}"]`).getByRole('button', { name: new RegExp(`^${title}`) })

test('a connected calendar shows what repeats there, and a meeting that is moved there moves for everybody', async () => {
  const calendar = await startCalendarServer()
  onTestFinished(calendar.stop)
  await calendar.put('yoga', 'SUMMARY:Yoga', `DTSTART:${stamp(nextWeek(-7), '18')}`, 'RRULE:FREQ=WEEKLY')
  const server = await startServer({ CALDAV_ADDRESS: calendar.address })
  onTestFinished(() => server.stop())

  const ada = await visit('/Calendar', { person: 'ada' }, server)
  await ada.getByRole('button', { name: 'Outside calendars' }).click()
  await ada.getByRole('region', { name: 'Google' }).getByText('OAuth setup needed').waitFor()
  const apple = ada.getByRole('region', { name: 'Apple' })
  await apple.getByRole('button', { name: 'Connect' }).click()
  await apple.getByLabel('Apple ID email').fill(calendarKey.apple_id)
  await apple.getByRole('button', { name: 'Connect' }).click()
  await apple.getByText('Apple ID and an app-specific password are required').waitFor()
  await apple.getByLabel('App-specific password').fill(calendarKey.app_password)
  await apple.getByRole('button', { name: 'Connect' }).click()
  await apple.getByText('Connected - Read and write CalDAV').waitFor()
  await ada.keyboard.press('Escape')
  await showNextWeek(ada)
  await on(ada, nextWeek(0), 'Yoga').waitFor()
  await ada.getByRole('button', { name: 'Later period' }).click()
  await on(ada, nextWeek(7), 'Yoga').waitFor()

  const { data } = await ask(ada, 'ada', '/functions/scheduleMeeting', {
    request_id: crypto.randomUUID(),
    title: 'Budget',
    agenda: '',
    start_date: nextWeek(3),
    start_time: '14:00',
    timezone: 'UTC',
    duration_minutes: 60,
    reminder_offsets_minutes: [],
    reminder_channels: { inApp: true, email: false, sms: false },
    external_url: '',
    settings: {},
    invitees: ['bea@example.com'],
  })
  expect(data).toBeTruthy()
  const bea = await visit('/Calendar', { person: 'bea' }, server)
  await showNextWeek(bea)
  await on(bea, nextWeek(3), 'Budget').waitFor()

  // On her telephone, Ada puts it off by a day.
  const findUid = async () => /UID:(meeting-.*?)\r\n(?! )/s.exec(await calendar.read())?.[1]?.replaceAll('\r\n ', '')
  await expect.poll(findUid).toBeTruthy()
  await calendar.put((await findUid())!, 'SUMMARY:Budget', `DTSTART:${stamp(nextWeek(4), '14')}`, 'DURATION:PT1H')
  await ada.getByRole('button', { name: 'Outside calendars' }).click()
  await ada.getByRole('button', { name: 'Sync now' }).click()
  await on(bea, nextWeek(4), 'Budget').waitFor()
  expect(await on(bea, nextWeek(3), 'Budget').count()).toBe(0)
})

test('the events of a file stand in the calendar once, though somebody imports it twice', async () => {
  const page = await visit('/Calendar', { person: 'bea' })
  const event = (at: number) =>
    `BEGIN:VEVENT\nUID:${at}\nSUMMARY:Event ${at}\nDTSTART:${stamp(nextWeek(Math.floor(at / 100)), '10')}\nEND:VEVENT`
  const text = Array.from({ length: 600 }, (_, at) => event(at)).join('\n')
  const file = { name: 'calendar.ics', mimeType: 'text/calendar', buffer: Buffer.from(text) }
  await page.getByRole('button', { name: 'Outside calendars' }).click()
  for (let times = 0; times < 2; times++) {
    await page.locator('input[type=file]').setInputFiles(file)
    await page.getByText('600 events are in your calendar').first().waitFor()
    await page.getByRole('button', { name: 'Import a file' }).and(page.locator(':enabled')).waitFor()
  }
  await page.keyboard.press('Escape')
  await showNextWeek(page)
  await page.getByRole('button', { name: /^Outside 600/ }).waitFor()
})
