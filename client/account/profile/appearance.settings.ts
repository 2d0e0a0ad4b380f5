import type { SettingsSection } from '#client/ui/sections/SettingsSection.ts'

export default {
  key: 'appearance',
  title: ['Appearance', 'ظاهر', 'Görünüm'],
  words: [
    'language dark light mode theme text font size color',
    'زبان تیره روشن حالت پوسته اندازهٔ متن رنگ',
    'dil koyu açık mod tema yazı metin boyutu renk',
  ],
  order: 20,
  load: () => import('#client/account/profile/AppearanceSettings.tsx'),
} satisfies SettingsSection
