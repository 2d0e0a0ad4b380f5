import type { CrmCustomerKind } from '#common/crm/customers/records.ts'
import type { RelationshipRole } from '#common/crm/customers/relationships.ts'
import type { QualificationReason } from '#common/crm/messaging/campaigns/records.ts'

/** A number or an address by which a customer could be reached. */
export interface Contact {
  /** The profile in which it stands. */
  customer_id: string
  contact_key: string
  value: string
  label?: string
  /** Whose it is. */
  owner: string
  /** How they stand to the customer, if they are somebody else. */
  relationship?: { id: string; role: RelationshipRole }
  /** Why nothing may go there. */
  reason?: QualificationReason
}

/** What people have said counts for more than what an account can do. */
const reasons: QualificationReason[] = ['DESTINATION_OPTED_OUT', 'CONSENT_REQUIRED', 'PROVIDER_INPUT_CHANGED']

/** The same number can stand in several profiles, and be open in only one of them. */
export function joinContacts(contacts: readonly Contact[]) {
  const known = new Map<string, Contact>()
  for (const contact of contacts) {
    const key = `${contact.contact_key} ${contact.relationship?.id ?? ''}`
    const other = known.get(key)
    if (!other || (other.reason && !contact.reason)) known.set(key, contact)
  }
  return [...known.values()]
}

/**
 * How a customer is reached: by their only open number, or by the one that somebody chooses. A company is reached at its own, or else by
 * somebody who works there. `asks`: there is a choice.
 */
export function qualify(
  kind: CrmCustomerKind,
  contacts: readonly Contact[],
): { contact?: Contact; reason?: QualificationReason; asks: boolean } {
  const own = contacts.filter(({ relationship }) => !relationship)
  const open = own.filter(({ reason }) => !reason)
  if (open.length > 1) return { reason: 'MULTIPLE_CONTACTS', asks: true }
  if (open[0]) return { contact: open[0], asks: own.length > 1 }
  const isReachedByOthers = kind === 'COMPANY' && contacts.some(({ relationship, reason }) => relationship && !reason)
  if (isReachedByOthers) return { reason: 'RELATIONSHIP_REQUIRED', asks: true }
  const reason = reasons.find(each => own.some(contact => contact.reason === each)) ?? 'CONTACT_REQUIRED'
  return { reason, asks: false }
}
