import type { FocusBlock } from '#common/calendar/events/calendarEvents.ts'
import { addDays } from '#common/core/days.ts'
import { browserTimeZone, clockIn, instantIn } from '#common/core/text/timeZones.ts'
import type { FocusState } from '#common/focus/focusState.ts'

/** When somebody focuses between two instants: as they have planned it for their weeks, and in the session of now. */
export function focusBlocks({ session, settings }: Pick<FocusState, 'session' | 'settings'>, from: Date, to: Date) {
  const blocks: FocusBlock[] = []
  for (const { id, enabled, start, end, timeZone, days } of settings.schedules) {
    if (!enabled) continue
    const zone = timeZone || browserTimeZone()
    // The first window may have begun the evening before.
    for (let day = addDays(clockIn(zone, from).day, -1); ; day = addDays(day, 1)) {
      const begins = instantIn(zone, day, start)
      if (begins >= to) break
      const ends =
        end === '24:00'
          ? instantIn(zone, addDays(day, 1), '00:00')
          : instantIn(zone, end > start ? day : addDays(day, 1), end)
      if (!days.includes(new Date(day).getUTCDay()) || ends <= from) continue
      blocks.push({ id: `${id}:${day}`, start_at: begins.toISOString(), end_at: ends.toISOString() })
    }
  }
  const ends = session?.endedAt ?? session?.endsAt
  // One that a schedule has begun stands there already.
  const isPlanned = blocks.some(
    ({ start_at, end_at }) => session && start_at <= session.startedAt && session.startedAt < end_at,
  )
  if (session && ends && !isPlanned && session.startedAt < to.toISOString() && ends > from.toISOString())
    blocks.push({ id: session.id, start_at: session.startedAt, end_at: ends })
  return blocks
}
