import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'Clear all read notifications from your inbox': [
    'پاک کردن همهٔ اعلان‌های خوانده‌شده از صندوق ورودی شما',
    'Gelen kutunuzdaki okunmuş tüm bildirimleri temizle',
  ],
  'There is no read notification in your inbox.': [
    'در صندوق ورودی شما اعلان خوانده‌شده‌ای نیست.',
    'Gelen kutunuzda okunmuş bildirim yok.',
  ],
})
