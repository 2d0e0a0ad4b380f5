import type { EmailSection } from '#client/email/shared/EmailSection.ts'

export default {
  key: 'SERVER_ACTIONS',
  title: ['Server actions', 'کارهای سرور', 'Sunucudaki değişiklikler'],
  order: 120,
  load: () => import('#client/email/actions/NativeEmailRemoteHistory.tsx'),
} satisfies EmailSection
