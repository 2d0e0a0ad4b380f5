import type { CrmRecordKind } from '#common/crm/records/records.ts'

/** What other tools can hear of. */
export const EXTERNAL_EVENT_TYPES = [
  'crm.record.created',
  'crm.deal.stage_changed',
  'crm.ticket.status_changed',
] as const
export type ExternalEventType = (typeof EXTERNAL_EVENT_TYPES)[number]

/** PENDING: on its way, or tried again. EXPIRED: nobody has acknowledged it in time. CANCELLED: it was not to be sent any more. */
export const DELIVERY_STATUSES = ['PENDING', 'DELIVERED', 'EXPIRED', 'CANCELLED'] as const
export const DELIVERY_REASONS = ['NO_ANSWER', 'REFUSED', 'NOT_PUBLIC', 'DISABLED', 'CLOSED'] as const
export type DeliveryStatus = (typeof DELIVERY_STATUSES)[number]
/** NO_ANSWER, REFUSED and NOT_PUBLIC: what came of the last attempt. CLOSED: its person does not read the record any more. */
export type DeliveryReason = (typeof DELIVERY_REASONS)[number]

declare module '#common/core/records.ts' {
  interface Records {
    /** Tells a tool elsewhere what happens in the CRM. Its address and its key are secrets. */
    CrmEventConnection: {
      name: string
      endpointHost: string
      active: boolean
      version: number
      /** Whoever has published it: it sends what they may export. */
      run_as_email: string
      eventTypes: ExternalEventType[]
      recordKinds: CrmRecordKind[]
      /** So long an event is sent again until somebody acknowledges it. */
      expiresAfterMinutes: number
      /** Since when events have got too old there, with none arriving. */
      silent_since?: string | null
    }
    /** An event on its way to a connection, for those who read the record. */
    CrmEventDelivery: {
      record_id: string
      connection_id: string
      /** The name and the version that the connection had. */
      name: string
      version: number
      eventType: ExternalEventType
      /** The stage or status to which the record came. */
      state: string
      status: DeliveryStatus
      reason?: DeliveryReason | null
      occurredAt: string
      /** Until then it is sent again. */
      expires_at: string
      attempts: number
    }
  }
}
