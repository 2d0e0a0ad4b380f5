import { expect, test, vi } from 'vitest'
import { hasGuests } from '#client/calendar/events/hasGuests.ts'
import { httpClient } from '#client/core/http/httpClient.ts'
import { RequestError } from '#client/core/http/RequestError.ts'
import type { RecordOf } from '#common/core/records.ts'

test.each([
  ['nobody else', {}, false],
  ['a colleague', { MeetingParticipant: [{ id: 'bea' }] }, true],
  ['a guest who has booked it', { Appointment: [{ id: 'sara' }] }, true],
  ['perhaps somebody, without a connection', { Appointment: null }, true],
])('%s hears of the new time of a meeting', async (_, answers: Record<string, object[] | null>, expected) => {
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url }) => {
    const data = Object.entries(answers).find(([kind]) => url.includes(`/${kind}/`))?.[1]
    if (data === null) throw new RequestError('No connection')
    return { data: data ?? [] }
  })
  expect(await hasGuests({ id: 'budget' } as RecordOf<'Meeting'>)).toBe(expected)
})
