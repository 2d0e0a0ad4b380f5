import { randomUUID } from 'node:crypto'
import { expect, test } from 'vitest'
import { addDays } from '#common/core/days.ts'
import { clockIn } from '#common/core/text/timeZones.ts'
import type { MeetingChoice, MeetingFigures } from '#common/meetings/meetingFigures.ts'
import type { Feature } from '#server/core/feature.ts'
import { openTestDoor } from '#tests/door.ts'

const features = import.meta.glob<Feature>(
  '/server/{calls,chat,focus,inbox,interactions,meetings,notifications,reminders,roles,search,spaces,sprints,workspaces}/feature.ts',
  { import: 'default', eager: true },
)
const { call } = await openTestDoor(Object.values(features))
const timeZone = 'Asia/Tehran'
const today = clockIn(timeZone, new Date()).day

async function schedule(person: string, title: string, inDays: number, invitees: string[] = [], duration_minutes = 30) {
  const answer = await call(person, 'POST /functions/scheduleMeeting', {
    request_id: randomUUID(),
    title,
    agenda: '',
    start_date: addDays(today, inDays),
    start_time: '01:30', // which is the day before in UTC
    timezone: timeZone,
    duration_minutes,
    reminder_offsets_minutes: [],
    reminder_channels: { inApp: false, email: false, sms: false },
    external_url: '',
    settings: {},
    invitees: invitees.map(name => `${name}@example.com`),
  })
  return answer.data.meetings[0].id as string
}
const read = async (person: string) =>
  (await call(person, 'POST /functions/getMeetingFigures', { timeZone })).data as MeetingFigures
const list = async (person: string, choice: MeetingChoice = {}) =>
  (await call(person, 'POST /functions/getCountedMeetings', { timeZone, ...choice })).data

test('meetings of the next days are counted for their people, and for whoever looks after everybody', async () => {
  await schedule('bea', 'Secret', 1, ['gil'], 45)
  await schedule('bea', 'Together', 6, ['ada'])
  await schedule('bea', 'Too late', 7, ['ada'])
  const declined = await schedule('ada', 'Without Bea', 1, ['bea'])
  await call('bea', 'POST /functions/answerMeeting', { meeting_id: declined, answer: 'DECLINED' })

  const [ada, bea, gil] = await Promise.all(['ada', 'bea', 'gil'].map(read))
  const counts = ({ days }: MeetingFigures) => days.map(({ meetings }) => meetings)
  expect([ada!, bea!, gil!].map(counts)).toEqual([
    [0, 2, 0, 0, 0, 0, 1],
    [0, 1, 0, 0, 0, 0, 1],
    [0, 1, 0, 0, 0, 0, 0],
  ])
  expect(ada!.days[1]).toEqual({ day: addDays(today, 1), meetings: 2, minutes: 75, accepted: 1 })
  expect(ada!.organizers).toEqual([
    { email: 'bea@example.com', count: 2 },
    { email: 'ada@example.com', count: 1 },
  ])

  // Behind each number stand as many meetings, and nobody learns what others talk about.
  const { meetings } = await list('ada')
  expect(meetings.map(({ title }: { title?: string }) => title).toSorted()).toEqual([
    'Together',
    'Without Bea',
    undefined,
  ])
  for (const { status, count } of ada!.responses)
    expect(await list('ada', { response: status })).toMatchObject({ total: count })
  for (const { day, meetings, accepted } of bea!.days) {
    expect(await list('bea', { day })).toMatchObject({ total: meetings })
    expect(await list('bea', { day, accepted: true })).toMatchObject({ total: accepted })
  }
})
