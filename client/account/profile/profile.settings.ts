import type { SettingsSection } from '#client/ui/sections/SettingsSection.ts'

export default {
  key: 'profile',
  title: ['Profile', 'پروفایل', 'Profil'],
  words: ['name photo picture phone time zone', 'نام عکس تلفن منطقهٔ زمانی', 'ad fotoğraf resim telefon saat dilimi'],
  order: 10,
  load: () => import('#client/account/profile/ProfileSettings.tsx'),
} satisfies SettingsSection
