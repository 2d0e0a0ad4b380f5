import type { SettingsSection } from '#client/ui/sections/SettingsSection.ts'
import { isPreviewAppVisible } from '#common/access/identities.ts'

export default {
  key: 'email',
  title: ['Email', 'ایمیل', 'E-posta'],
  words: [
    'mail reply undo send images density read',
    'نامه پاسخ بازگرداندن ارسال تصویر فشرده خوانده',
    'posta yanıt göndermeyi geri al görsel yoğunluk okundu',
  ],
  order: 35,
  load: () => import('#client/email/settings/EmailSettings.tsx'),
  isFor: user => isPreviewAppVisible('email', user, user.access_settings),
} satisfies SettingsSection
