import type { SettingsSection } from '#client/ui/sections/SettingsSection.ts'

export default {
  key: 'security',
  title: ['Account security', 'امنیت حساب', 'Hesap güvenliği'],
  words: [
    'change password devices sessions delete account',
    'تغییر رمز عبور دستگاه‌ها نشست‌ها حذف حساب',
    'şifre değiştir cihazlar oturumlar hesabı sil',
  ],
  order: 30,
  load: () => import('#client/account/security/SecuritySettings.tsx'),
} satisfies SettingsSection
