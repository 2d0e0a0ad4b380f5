import type { ComponentType } from 'react'
import type { PortalPlace } from '#common/crm/portal/functions.ts'

export interface PortalSectionProps {
  /** With this each function of the portal is asked. */
  place: PortalPlace
  /** The id of what is open of this section, if something is. */
  chosen?: string
  /** Opens something of this section beside the list, or closes it. */
  choose: (id?: string) => void
}

/**
 * A part of the page on which customers follow what is shared with them. It is the default export of a file `….portal.ts`, wherever that
 * lies in the client:
 *
 *     // client/crm/offers/quotation.portal.ts
 *     export default {
 *       key: 'quotation',
 *       order: 10,
 *       load: () => import('#client/crm/offers/PortalQuoteOffer.tsx'), // in the list: draws nothing while it is empty
 *       loadOne: () => import('#client/crm/offers/PortalQuotation.tsx'), // what was chosen of it
 *     } satisfies PortalSection
 *
 * It is read again with `usePortalAnswer` whenever the server has called `tellPortal`. It asks nothing of the CRM itself.
 */
export interface PortalSection {
  key: string
  /** Its place among the others. */
  order: number
  load: () => Promise<{ default: ComponentType<PortalSectionProps> }>
  loadOne?: () => Promise<{ default: ComponentType<PortalSectionProps & { chosen: string }> }>
}
