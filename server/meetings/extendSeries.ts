import { normalizeEmails } from '#common/access/principals.ts'
import { groupBy } from '#common/core/groupBy.ts'
import type { RecordOf } from '#common/core/records.ts'
import { idInSeries } from '#common/meetings/idInSeries.ts'
import { hasTakenPlace } from '#common/meetings/isMeetingOver.ts'
import { meetingOccurrenceDates } from '#common/meetings/meetingOccurrenceDates.ts'
import { readAccount } from '#server/core/accounts/accounts.ts'
import type { Changing, Registry } from '#server/core/feature.ts'
import { job } from '#server/core/jobs/jobs.ts'
import { outside } from '#server/core/reach/callers.ts'
import { textIn } from '#server/meetings/copy.ts'
import { chosenIn, planOf } from '#server/meetings/meetingPlan.ts'
import { remindAll } from '#server/meetings/remindAll.ts'
import { listInvited, listSeries, waitForSeries, waitingAmong } from '#server/meetings/shared/series.ts'
import { timesOn } from '#server/meetings/timesOn.ts'
import { inEachLanguage, notify } from '#server/notifications/shared/notify.ts'

type Meeting = RecordOf<'Meeting'>

/** So many of a series without an end are there at first, and come each time. */
const AT_ONCE = 52
/** As many as one rule ever names. */
const MOST = 250
/** People look so many meetings ahead. */
const LEFT = 12

/** `made`: how many there were when this was planned, also counting those that are deleted since. */
const extendSeries = job<{ organizer: string; series: string; made?: number }>('extendMeetingSeries')

const countMade = (meetings: Meeting[]) =>
  Math.max(...meetings.map(({ recurrence }) => Number(recurrence?.materializedOccurrences) || 0))

/** Without an end, a series goes on before it has run out. Its organizer calls. */
export async function planExtension(c: Changing, meetings: Meeting[]) {
  const { series_id, recurrence, start_at } = meetings.at(-LEFT) ?? {}
  if (!series_id || !start_at || recurrence?.endType !== 'never') return
  const input = { organizer: c.caller.account, series: series_id, made: countMade(meetings) }
  await c.start(extendSeries, input, { after: new Date(start_at) })
}

/**
 * What its organizer has chosen for a series, as most of its next dates say: what was changed for some of them alone holds for none of
 * those to come, and what has taken place says nothing of how they go on.
 */
function chosenForAll(meetings: Meeting[]) {
  const next = meetings.filter(meeting => !hasTakenPlace(meeting))
  const chosen = (next.length ? next : meetings).map(meeting => chosenIn(planOf(meeting), meeting.settings))
  const mostOften = (field: string) => {
    const groups = groupBy(
      chosen.map(each => each[field as keyof typeof each]),
      value => JSON.stringify(value) ?? '',
    )
    return [...groups.values()].toSorted((one, other) => other.length - one.length)[0]![0]
  }
  const fields = Object.keys(Object.assign({}, ...chosen))
  return Object.fromEntries(fields.map(field => [field, mostOften(field)])) as (typeof chosen)[0]
}

/** The next ones are as the series was planned, with all who are invited to it. */
export const serveExtension = (f: Pick<Registry<Record<never, never>>, 'job'>) =>
  f.job(extendSeries, ({ organizer, series, made }, { change }) =>
    change(async system => {
      const { email } = await readAccount(system.queries, organizer)
      const c = system.as(outside(organizer, email))
      const own = c.systemIn('')
      const named = { id: series, series_id: series }
      await waitForSeries(c, named)
      const meetings = await listSeries(own, named)
      const last = meetings.toSorted((one, other) => indexOf(one) - indexOf(other)).at(-1)
      if (last?.organizer_email !== email) return // somebody else goes on with it
      const { recurrence } = last
      if (recurrence?.endType !== 'never') return
      const from = countMade(meetings)
      if (made !== undefined && made < from) return // it has gone on already
      const dates = meetingOccurrenceDates(String(recurrence.firstDate), recurrence, { maxOccurrences: MOST })
      const next = dates.slice(from, from + AT_ONCE)
      if (!next.length) return tellOfEnd(c, organizer, last)
      const invited = await listInvited(own, last)
      const emails = invited.map(({ user_email }) => user_email)
      const off = new Set(meetings.flatMap(({ former_emails = [] }) => former_emails))
      const chosen = chosenForAll(meetings)
      const shared = {
        ...last,
        ...chosen,
        member_emails: normalizeEmails([email, ...emails]),
        waiting_emails: waitingAmong(invited),
        former_emails: [...off].filter(each => !emails.includes(each)),
        closed_at: null,
      }
      const added = []
      for (const [index, date] of next.entries())
        added.push(
          await own.create('Meeting', {
            ...shared,
            ...timesOn(date, chosen),
            id: idInSeries(series, from + index),
            series_occurrence_index: from + index,
            recurrence: { ...recurrence, materializedOccurrences: from + next.length },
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
