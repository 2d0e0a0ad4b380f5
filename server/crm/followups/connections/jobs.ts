import type { ExternalEventType } from '#common/crm/followups/records.ts'
import { job } from '#server/core/jobs/jobs.ts'

/** Something that has happened, and may be one of these for some connection. */
export interface Heard {
  record_id: string
  types: ExternalEventType[]
  occurredAt: string
  /** The stage or status to which it came, if that is not just what it began with. */
  state?: string | null
}

export interface Plan {
  workspace: string
  /** Those that were switched on then. */
  connections?: string[]
  events: Heard[]
}

/** Notes what each connection is to hear. */
export const planDeliveries = job<Plan>('planCrmEventDeliveries')

/** Sends an event, again and again until somebody acknowledges it or it is too old. */
export const deliverEvent = job<{ workspace: string; delivery_id: string }>('deliverCrmEvent', {
  about: 'delivery_id',
  mostAtOnce: 10,
})

/** Gives up what a connection had still to send at this instant. */
export const cancelDeliveries = job<{ workspace: string; connection_id: string; until: string }>(
  'cancelCrmEventDeliveries',
)
