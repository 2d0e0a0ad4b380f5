import type { RecordSection } from '#client/crm/records/shared/RecordSection.ts'

export default {
  key: 'properties',
  order: 5,
  load: () => import('#client/crm/properties/PropertiesOfRecord.tsx'),
} satisfies RecordSection
