import type { SettingsSection } from '#client/ui/sections/SettingsSection.ts'

export default {
  key: 'notifications',
  title: ['Notifications', 'اعلان‌ها', 'Bildirimler'],
  words: ['email push sound quiet hours digest', 'ایمیل صدا ساعت‌های سکوت هشدار', 'e-posta ses sessiz saatler bildirim'],
  order: 30,
  load: () => import('#client/account/notifications/NotificationSettings.tsx'),
} satisfies SettingsSection
