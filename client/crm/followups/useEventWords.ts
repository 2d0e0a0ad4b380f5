import { useText } from '#client/crm/followups/copy.ts'
import type { DeliveryReason, DeliveryStatus, ExternalEventType } from '#common/crm/followups/records.ts'

/** How people read events and what came of them. */
export function useEventWords() {
  const t = useText()
  return {
    events: {
      'crm.record.created': t('New CRM record'),
      'crm.deal.stage_changed': t('Deal enters a stage'),
      'crm.ticket.status_changed': t('Ticket reaches a status'),
    } satisfies Record<ExternalEventType, string>,
    statuses: {
      PENDING: t('On its way'),
      DELIVERED: t('Acknowledged'),
      EXPIRED: t('Not acknowledged in time'),
      CANCELLED: t('Not sent'),
    } satisfies Record<DeliveryStatus, string>,
    reasons: {
      NO_ANSWER: t('The destination does not answer.'),
      REFUSED: t('The destination has refused it.'),
      NOT_PUBLIC: t('The destination is at no public address.'),
      DISABLED: t('The connection was disabled.'),
      CLOSED: t('The person as whom the connection runs may not read this record any more.'),
    } satisfies Record<DeliveryReason, string>,
  }
}
