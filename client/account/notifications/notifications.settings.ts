import type { SettingsSection } from '#client/account/shared/SettingsSection.ts'

export default {
  key: 'notifications',
  title: ['Notifications', 'اعلان‌ها', 'Bildirimler'],
  order: 30,
  load: () => import('#client/account/notifications/NotificationSettings.tsx'),
} satisfies SettingsSection
