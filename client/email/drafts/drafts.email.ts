import type { EmailSection } from '#client/email/shared/EmailSection.ts'

export default {
  key: 'DRAFTS',
  title: ['Drafts', 'پیش‌نویس‌ها', 'Taslaklar'],
  order: 40,
  load: () => import('#client/email/drafts/NativeEmailDrafts.tsx'),
  loadCount: () => import('#client/email/drafts/DraftCount.tsx'),
} satisfies EmailSection
