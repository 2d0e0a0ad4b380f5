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
