import type { SettingsSection } from '#client/account/shared/SettingsSection.ts'

export default {
  key: 'profile',
  title: ['Profile', 'پروفایل', 'Profil'],
  order: 10,
  load: () => import('#client/account/profile/ProfileSettings.tsx'),
} satisfies SettingsSection
