import type { RecordOf } from '#common/core/records.ts'
import { currentMeeting } from '#common/meetings/currentMeeting.ts'
import { countAttempt } from '#server/core/accounts/attempts.ts'
import { findNamed, nameLink, renameLinks } from '#server/core/accounts/links.ts'
import { notFound } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { meetingCodeTaken } from '#server/meetings/errors.ts'
import { listSeries, nameOf } from '#server/meetings/shared/series.ts'

type Meeting = RecordOf<'Meeting'>

const PURPOSE = 'meeting'

/** A series keeps its links, also when another date has become its first. */
const subjectOf = (organizer: string, meeting: Meeting) => `${organizer} ${nameOf(meeting)}`

/** Lets the code and the token of a meeting, or of a whole series, open it. Its organizer calls. */
export async function nameMeeting(c: Changing, meeting: Meeting) {
  const subject = subjectOf(c.caller.account, meeting)
  for (const word of [meeting.meeting_code, meeting.public_guest_token])
    if (word && !(await nameLink(c.queries, PURPOSE, subject, word.toLowerCase()))) throw meetingCodeTaken()
}

/** The same links open it in the name of somebody else, who has the addresses that guests have left there. */
export async function handOverLinks(system: Changing, series: Meeting[], from: string, to: string) {
  const [meeting] = series
  await renameLinks(system.queries, PURPOSE, subjectOf(from, meeting!), subjectOf(to, meeting!))
  const [theirs, own] = [system.systemIn('', from), system.systemIn('', to)]
  const query = { meeting_id: series.map(({ id }) => id) }
  for (const { id, meeting_id, name, address } of await theirs.list('MeetingGuest', { query, limit: 10_000 })) {
    await own.create('MeetingGuest', { meeting_id, name, address })
    await theirs.remove('MeetingGuest', id)
  }
}

async function findCurrent(own: Pick<Reading, 'list'>, meetings: Meeting[]) {
  const query = { scope_id: meetings.map(({ id }) => id), status: ['ACTIVE' as const, 'RINGING' as const] }
  const [call] = meetings.length > 1 ? await own.list('CallSession', { query, limit: 1 }) : []
  return currentMeeting(meetings, Date.now(), id => id === call?.scope_id)
}

export interface Linked {
  meeting: Meeting
  /** The account of its organizer, in whose name the server works with it. */
  organizer: string
}

/** The meeting that a link opens, for whoever has it. Nobody finds one by trying. */
export async function findMeeting(c: Reading, token: string): Promise<Linked> {
  const word = token.trim().toLowerCase()
  const isKnown = await countAttempt(c.queries, `meeting ${word}`, c.origin.address, { kind: 'meeting' })
  const subject = await findNamed(c.queries, PURPOSE, word)
  if (!subject) throw notFound()
  await isKnown()
  const [organizer, key] = subject.split(' ') as [string, string]
  const own = c.systemIn('', organizer)
  const series = await listSeries(own, { id: key, series_id: key })
  const meeting = await findCurrent(own, series.length ? series : await listSeries(own, { id: key }))
  if (!meeting) throw notFound()
  return { meeting, organizer }
}
