import { addDays, type Day } from '#common/core/days.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { SearchOf } from '#common/core/search.ts'
import { clockIn } from '#common/core/text/timeZones.ts'

interface Days {
  from: Day
  until: Day
  timeZone: string
}

/** The meetings that begin on these days where somebody is, the first one first. */
export async function listMeetingsOn(
  { from, until, timeZone }: Days,
  list: (search: SearchOf<'Meeting'>) => Promise<RecordOf<'Meeting'>[]>,
) {
  const days = [addDays(from, -1), addDays(until, 1)] // of UTC, which is up to a day away
  const near = await list({ where: [{ field: 'start_at', texts: days, isRange: true }], sort: 'start_at' })
  return near.filter(({ start_at }) => {
    const { day } = clockIn(timeZone, new Date(start_at!))
    return day >= from && day <= until
  })
}
