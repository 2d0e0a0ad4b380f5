import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'The customer does not have this number or address any more.': [
    'این شماره یا نشانی دیگر در پروفایل مشتری نیست.',
    'Müşterinin bu numarası veya adresi artık kayıtlı değil.',
  ],
  'Messages are permitted for one purpose at a time, not for all at once.': [
    'رضایت هر بار برای یک نوع پیام ثبت می‌شود، نه برای همه با هم.',
    'Her izin tek bir tür mesaj içindir. Hizmet veya tanıtımdan birini seçin.',
  ],
  'Somebody has opted out at this number or address. An owner or admin can review whether messages may go there again.':
    [
      'برای این شماره یا نشانی لغو اشتراک شده است. مالک یا مدیر می‌تواند دوباره فعالش کند.',
      'Bu numara veya adres artık mesaj istemiyor. Yeniden yazılabilmesi için sahip veya yöneticinin onayı gerekir.',
    ],
  'What the customer has said must be later than their last opt-out, and not in the future.': [
    'این زمان باید پس از آخرین لغو اشتراک باشد و در آینده نباشد.',
    'Müşterinin yeni isteği, mesaj istemediğini söylediği tarihten sonra olmalı ve gelecekte olmamalı.',
  ],
  'What the customer has said of messages was changed.': [
    'رضایت مشتری دربارهٔ پیام‌ها تغییر کرد.',
    'Müşterinin mesaj izni değişti.',
  ],
})
