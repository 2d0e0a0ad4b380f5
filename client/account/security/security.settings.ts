import type { SettingsSection } from '#client/account/shared/SettingsSection.ts'

export default {
  key: 'security',
  title: ['Account security', 'امنیت حساب', 'Hesap güvenliği'],
  order: 30,
  load: () => import('#client/account/security/SecuritySettings.tsx'),
} satisfies SettingsSection
