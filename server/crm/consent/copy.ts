import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'The customer does not have this number or address any more.': [
    'این شماره یا نشانی دیگر در پروفایل مشتری نیست.',
    'Müşteride bu numara veya adres artık yok.',
  ],
  'Messages are permitted for one purpose at a time, not for all at once.': [
    'پیام‌ها هر بار برای یک هدف مجاز می‌شوند، نه برای همه با هم.',
    'Mesajlara her seferinde tek bir amaç için izin verilir, hepsi için birden değil.',
  ],
  'Somebody has opted out at this number or address. An owner or admin can review whether messages may go there again.':
    [
      'کسی برای این شماره یا نشانی لغو اشتراک کرده است. مالک یا مدیر می‌تواند بررسی کند که آیا پیام‌ها دوباره مجازند.',
      'Bu numara veya adres için izin geri çekilmiş. Mesajların yeniden gönderilip gönderilemeyeceğini sahip veya yönetici inceleyebilir.',
    ],
  'What the customer has said must be later than their last opt-out, and not in the future.': [
    'خواست مشتری باید پس از آخرین لغو اشتراک و نه در آینده باشد.',
    'Müşterinin talebi son izin iptalinden sonra olmalı ve gelecekte olmamalı.',
  ],
  'What the customer has said of messages was changed.': [
    'رضایت مشتری دربارهٔ پیام‌ها تغییر کرد.',
    'Müşterinin mesaj izni değişti.',
  ],
})
