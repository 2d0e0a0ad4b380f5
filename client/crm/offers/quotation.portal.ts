import type { PortalSection } from '#client/crm/portal/shared/PortalSection.ts'

export default {
  key: 'quotation',
  order: 10,
  load: () => import('#client/crm/offers/PortalQuoteOffer.tsx'),
  loadOne: () => import('#client/crm/offers/PortalQuotation.tsx'),
} satisfies PortalSection
