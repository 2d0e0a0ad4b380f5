import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { textIn, useText } = defineCopy({
  'Unknown sender': ['فرستنده ناشناس', 'Bilinmeyen gönderen'],
  'No subject': ['بدون موضوع', 'Konu yok'],
  Recipients: ['گیرندگان', 'Alıcılar'],
  'Email messages': ['پیام‌های ایمیل', 'E-postalar'],
  'Message actions': ['کارهای پیام', 'Mesaj işlemleri'],
  'Select messages': ['انتخاب پیام‌ها', 'E-postaları seç'],
  '{0} selected': ['{0} انتخاب‌شده', '{0} seçildi'],
  Actions: ['کارها', 'İşlemler'],
  'Clear selection': ['پاک کردن انتخاب', 'Seçimi temizle'],
  'Star message': ['ستاره‌دار کردن پیام', 'Yıldız ekle'],
  'Remove star': ['برداشتن ستاره', 'Yıldızı kaldır'],
  Starred: ['ستاره‌دار', 'Yıldızlı'],
  Unread: ['خوانده‌نشده', 'Okunmamış'],
  'Back again': ['دوباره اینجاست', 'Geri geldi'],
  'Read status unknown': ['معلوم نیست خوانده شده باشد', 'Okunup okunmadığı bilinmiyor'],
  'Needs review': ['باید بررسی شود', 'Kontrol edin'],
  '1 attachment': ['۱ پیوست', '1 ek'],
  '{0} attachments': ['{0} پیوست', '{0} ek'],
  'Retrieved: {0}': ['دریافت‌شده: {0}', 'Alındı: {0}'],
})
