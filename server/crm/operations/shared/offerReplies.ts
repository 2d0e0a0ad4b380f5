import type { CustomerReply } from '#common/crm/operations/functions.ts'
import type { Changing, Reading } from '#server/core/feature.ts'

interface Asked {
  record_id: string
  /** What came before is no answer to what they were asked then. */
  since: string
}
type Find = (asked: Asked, c: Pick<Reading, 'list'>) => Promise<CustomerReply[]>
const sources: Find[] = []

/**
 * Names what the customer of a ticket has written since an instant, as far as the caller may read it: one of these can answer what they were
 * asked. Each feature does so in a file `offerToService.ts`, which is found by its name.
 */
export const offerReplies = (find: Find) => void sources.push(find)

/** The newest first. */
export const findReplies = async (asked: Asked, c: Pick<Reading, 'list'>) =>
  (await Promise.all(sources.map(find => find(asked, c))))
    .flat()
    .toSorted((one, other) => other.at.localeCompare(one.at))

type FindUnanswered = (
  record_id: string,
  c: Pick<Reading, 'asSystem'>,
  /** What was written before that doesn't count. */
  after: string,
) => Promise<string | undefined>
interface Waits {
  /** Since when somebody waits for an answer about a record. */
  find?: FindUnanswered
  /** Notes again of all that is written there about a record whether somebody waits: more decides that than the messages. `c` is the workspace. */
  renew: (record_id: string, c: Changing) => Promise<unknown>
  /** What is written there about a ticket goes on in the one into which it was merged, and comes back when that is undone. */
  merge: (record_id: string, into: string, c: Changing) => Promise<unknown>
  /** Who has written `since` the ticket was over waits in it from then on, and its people hear of that. */
  part: (record_id: string, from: string, c: Changing, since: string) => Promise<unknown>
}
const waits: Waits[] = []

/** A channel says in the same file who waits there. */
export const offerWaits = (offered: Waits) => void waits.push(offered)

/** Does the same on all channels, one after the other: a ticket can have messages on several. */
export async function onAllChannels(what: (channel: Waits) => Promise<unknown>) {
  for (const channel of waits) await what(channel)
}

/** What is older counts for no promise: many a "Thanks" is never answered, and a new mailbox brings years of emails. */
const COUNTED_MS = 7 * 86_400_000

/** The first instant from which messages count for what is promised at this one. */
export const countedFrom = (at = new Date().toISOString()) => new Date(Date.parse(at) - COUNTED_MS).toISOString()

/** Since when whoever has asked in a form is promised an answer. Nothing if that is too long ago: then it is since their ticket. */
export const askedInForm = ({ created_date }: { created_date: string }) =>
  created_date >= countedFrom() ? created_date : null

/**
 * Since when somebody waits for an answer about a record, wherever they have written. Whatever is promised for a ticket asks this. `waiting_since`:
 * if they wait for a reply already.
 */
export const findUnanswered = async (record_id: string, c: Pick<Reading, 'asSystem'>, waiting_since?: string) => {
  const after = countedFrom(waiting_since)
  const found = await Promise.all(waits.map(async ({ find }) => find?.(record_id, c, after)))
  return found.flatMap(since => since ?? []).toSorted()[0]
}
