import type { RecordOf } from '#common/core/records.ts'
import type { CrmActivityEvent, CrmActivityKind } from '#common/crm/records/timeline.ts'
import type { Reading } from '#server/core/feature.ts'

/** Whose timeline is read, and how much of it. All of these the caller may read. */
export interface TimelinePart {
  records: readonly RecordOf<'CrmRecord'>[]
  /** None on the page of a single record. */
  customers: readonly RecordOf<'CrmCustomer'>[]
  /** Up to this instant, if not all. */
  until: string | null
  limit: number
  /** The same for a list of records: the newest first. */
  newest: {
    where: { field: 'created_date'; texts: string[]; isRange: true }[]
    sort: '-created_date'
    limit: number
  }
}

/** An event, with the id of the record or customer with which it has happened. */
export type Activity<Kind extends CrmActivityKind = CrmActivityKind> = Kind extends CrmActivityKind
  ? Omit<CrmActivityEvent<Kind>, 'record'> & { about: string }
  : never

interface OfferedActivity<Kind extends CrmActivityKind = CrmActivityKind> {
  /** The newest of these, as far as the caller may know of them: at least as many as are asked for, if there are. */
  read: (part: TimelinePart, c: Reading) => Promise<Activity<Kind>[]>
  /** Adds what only those need that are shown. */
  complete?: (shown: Activity<Kind>[], part: TimelinePart, c: Reading) => Promise<void>
}

const offered: OfferedActivity[] = []

/**
 * Tells in the timelines of customers and records what happens with them in a feature. It stands in its `offerToTimeline.ts`, which is
 * found by its name.
 */
export const offerActivity = <Kind extends CrmActivityKind>(activity: OfferedActivity<Kind>) =>
  void offered.push(activity as unknown as OfferedActivity)

export const offeredActivities: readonly OfferedActivity[] = offered
