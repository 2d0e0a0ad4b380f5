import type { RecordOf } from '#common/core/records.ts'
import { idInSeries } from '#common/meetings/idInSeries.ts'
import { meetingOccurrenceDates } from '#common/meetings/meetingOccurrenceDates.ts'
import { readAccount } from '#server/core/accounts/accounts.ts'
import type { Changing, Registry } from '#server/core/feature.ts'
import { job } from '#server/core/jobs/jobs.ts'
import { outside } from '#server/core/reach/callers.ts'
import { textIn } from '#server/meetings/copy.ts'
import { remindAll } from '#server/meetings/remindAll.ts'
import { listSeries, waitForSeries } from '#server/meetings/shared/series.ts'
import { timesOn } from '#server/meetings/timesOn.ts'
import { inEachLanguage, notify } from '#server/notifications/shared/notify.ts'

type Meeting = RecordOf<'Meeting'>

/** So many of a series without an end are there at first, and come each time. */
const AT_ONCE = 52
/** As many as one rule ever names. */
const MOST = 250
/** People look so many meetings ahead. */
const LEFT = 12

const extendSeries = job<{ organizer: string; series: string }>('extendMeetingSeries')

/** Without an end, a series goes on before it has run out. Its organizer calls. */
export async function planExtension(c: Changing, meetings: Meeting[]) {
  const { series_id, recurrence, start_at } = meetings.at(-LEFT) ?? {}
  if (!series_id || !start_at || recurrence?.endType !== 'never') return
  await c.start(extendSeries, { organizer: c.caller.account, series: series_id }, { after: new Date(start_at) })
}

/** The next ones are as the last one is, with the same people. */
export const serveExtension = (f: Pick<Registry<Record<never, never>>, 'job'>) =>
  f.job(extendSeries, ({ organizer, series }, { change }) =>
    change(async system => {
      const { email } = await readAccount(system.queries, organizer)
      const c = system.as(outside(organizer, email))
      const own = c.systemIn('')
      const named = { id: series, series_id: series }
      await waitForSeries(c, named)
      const meetings = await listSeries(own, named)
      const last = meetings.toSorted((one, other) => indexOf(one) - indexOf(other)).at(-1)
      const { recurrence, timezone, start_time, duration_minutes } = last ?? {}
      if (last?.organizer_email !== email) return // somebody else goes on with it
      if (recurrence?.endType !== 'never' || !timezone || !start_time) return
      // Some of them may have been deleted since.
      const from = Math.max(...meetings.map(({ recurrence }) => Number(recurrence?.materializedOccurrences) || 0))
      const dates = meetingOccurrenceDates(String(recurrence.firstDate), recurrence, { maxOccurrences: MOST })
      const next = dates.slice(from, from + AT_ONCE)
      if (!next.length) return tellOfEnd(c, organizer, last)
      const added = []
      for (const [index, date] of next.entries())
        added.push(
          await own.create('Meeting', {
            ...last,
            ...timesOn(date, { timezone, start_time, duration_minutes: duration_minutes ?? 30 }),
            id: idInSeries(series, from + index),
            series_occurrence_index: from + index,
            recurrence: { ...recurrence, materializedOccurrences: from + next.length },
            closed_at: null,
          }),
        )
      await planExtension(c, added)
      await remindAll(c, last)
    }),
  )

/** A series has no more of them. Whoever plans it hears so while there are some left. */
const tellOfEnd = (c: Changing, organizer: string, { id, title, source_workspace_id }: Meeting) =>
  c.start(notify, {
    to: [organizer],
    event: 'meetings',
    type: 'MEETING_SERIES_ENDS',
    title: inEachLanguage(language => textIn(language)('“{0}” takes place only {1} more times', title, LEFT)),
    message: inEachLanguage(language => textIn(language)('Plan it anew, so that it goes on.')),
    url: `/Meet?meeting=${id}`,
    workspace: source_workspace_id ?? undefined,
    metadata: { meeting_id: id },
  })

const indexOf = ({ series_occurrence_index }: Meeting) => series_occurrence_index ?? 0
