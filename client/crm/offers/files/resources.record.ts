import type { RecordSection } from '#client/crm/records/shared/RecordSection.ts'

export default {
  key: 'portal-resources',
  order: 13,
  kinds: ['TICKET'],
  load: () => import('#client/crm/offers/files/PortalResourceSharing.tsx'),
} satisfies RecordSection
