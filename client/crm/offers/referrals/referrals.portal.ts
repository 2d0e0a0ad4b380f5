import type { PortalSection } from '#client/crm/portal/shared/PortalSection.ts'

export default {
  key: 'referrals',
  order: 50,
  load: () => import('#client/crm/offers/referrals/PortalPartnerReferrals.tsx'),
} satisfies PortalSection
