import type { CustomerReply } from '#common/crm/operations/functions.ts'
import type { Reading } from '#server/core/feature.ts'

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
const waits: FindUnanswered[] = []

/** Says since when somebody waits for an answer about a record, in the same file. */
export const offerWaits = (find: FindUnanswered) => void waits.push(find)

/** What is older counts for no promise: many a "Thanks" is never answered, and a new mailbox brings years of emails. */
const COUNTED_MS = 7 * 86_400_000

/** The first instant from which messages count for what is promised at this one. */
export const countedFrom = (at = new Date().toISOString()) => new Date(Date.parse(at) - COUNTED_MS).toISOString()

/**
 * Since when somebody waits for an answer about a record, wherever they have written. Whatever is promised for a ticket asks this. `waiting_since`:
 * if they wait for a reply already.
 */
export const findUnanswered = async (record_id: string, c: Pick<Reading, 'asSystem'>, waiting_since?: string) => {
  const after = countedFrom(waiting_since)
  return (await Promise.all(waits.map(find => find(record_id, c, after)))).flatMap(since => since ?? []).toSorted()[0]
}
