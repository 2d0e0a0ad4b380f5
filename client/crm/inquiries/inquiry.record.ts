import type { RecordSection } from '#client/crm/records/shared/RecordSection.ts'

export default {
  key: 'inquiry',
  order: 5,
  isThere: ({ inquiry_id }) => !!inquiry_id,
  load: () => import('#client/crm/inquiries/InquiryOfRecord.tsx'),
} satisfies RecordSection
