import { randomUUID } from 'node:crypto'
import { expect, test } from 'vitest'
import { ask, visit } from '#tests/journey.ts'

test('somebody reads in their inbox when a meeting is on their own clock, accepts it there, and joins it', async () => {
  const bea = await visit('/Inbox', { person: 'bea' })
  await ask(bea, 'ada', '/functions/scheduleMeeting', {
    request_id: randomUUID(),
    title: 'Weekly sync',
    agenda: 'Who does what',
    start_date: '2099-03-22',
    start_time: '10:00',
    timezone: 'Asia/Tehran',
    duration_minutes: 30,
    reminder_offsets_minutes: [10],
    reminder_channels: { inApp: true, email: false, sms: false },
    external_url: '',
    settings: {},
    invitees: ['bea@example.com'],
    recurrence: { preset: 'weekly', endType: 'count', count: 3 },
  })
  await bea.getByText('Ada invited you to Weekly sync meeting').first().click()
  const card = bea.getByRole('region', { name: 'Meeting invitation' })
  await card.getByText('Awaiting your response').waitFor()
  await card.getByRole('button', { name: 'Accept' }).click()
  await card.getByRole('status').getByText('Accepted').waitFor()
  await card.getByRole('button', { name: 'Join' }).click()
  await bea.getByRole('button', { name: 'Join call' }).click()
  await bea.getByRole('button', { name: 'Hang up' }).waitFor()
  expect(await ask(bea, 'bea', '/entities/Reminder/filter', { query: {} })).toMatchObject([{ minutes_before: 10 }])
})
