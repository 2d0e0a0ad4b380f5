import type { EventDraft } from '#client/calendar/events/eventDraft.ts'
import type { quickClock } from '#client/calendar/events/quickClock.ts'
import type { CalendarEntry, EntryTone } from '#client/ui/calendar/CalendarEntry.ts'
import { DAY_MINUTES, endOf } from '#client/ui/calendar/entryPlaces.ts'
import type { CalendarEvent } from '#common/calendar/events/calendarEvents.ts'
import { addDays } from '#common/core/days.ts'

/** An event, or what is about to become one, where it stands in the calendar of somebody. */
export type EventEntry = CalendarEntry &
  ({ event: CalendarEvent; draft?: undefined } | { event?: undefined; draft: EventDraft })

export const toneOf = ({ type }: Pick<CalendarEvent, 'type'>): EntryTone => (type === 'external' ? 'outside' : type)

/** Until midnight means until the end of the day before. */
const endAt = (end: { day: string; minutes: number }, isLater: boolean) =>
  end.minutes === 0 && isLater
    ? { lastDay: addDays(end.day, -1), to: DAY_MINUTES }
    : { lastDay: end.day, to: end.minutes }

export function toEntry(event: CalendarEvent, clock: ReturnType<typeof quickClock>, canMove: boolean): EventEntry {
  const { sourceId: id, start_at, end_at, all_day } = event
  const common = { id, event, canMove, tone: toneOf(event), isWhole: all_day }
  if (all_day) {
    const [day, end] = [start_at, end_at].map(instant => instant.slice(0, 10)) as [string, string]
    return { ...common, day, from: 0, ...endAt({ day: end, minutes: 0 }, end > day) }
  }
  const start = clock(start_at)
  return { ...common, day: start.day, from: start.minutes, ...endAt(clock(end_at), end_at > start_at) }
}

export const draftEntry = (draft: EventDraft): EventEntry => ({
  id: 'draft',
  draft,
  canMove: true,
  tone: draft.kind,
  ...endOf({ ...draft, length: Math.max(1, draft.length) }),
})
