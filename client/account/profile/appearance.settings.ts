import type { SettingsSection } from '#client/account/shared/SettingsSection.ts'

export default {
  key: 'appearance',
  title: ['Appearance', 'ظاهر', 'Görünüm'],
  order: 20,
  load: () => import('#client/account/profile/AppearanceSettings.tsx'),
} satisfies SettingsSection
