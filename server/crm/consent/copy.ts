import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'The customer does not have this number or address any more.': [
    'این شماره یا نشانی دیگر در پروفایل مشتری نیست.',
    'Müşterinin bu numarası veya adresi artık kayıtlı değil.',
  ],
  'Consent counts for one purpose. Choose service or marketing.': [
    'رضایت هر بار برای یک نوع پیام ثبت می‌شود، نه برای همه با هم.',
    'Her izin tek bir tür mesaj içindir. Hizmet veya tanıtımdan birini seçin.',
  ],
  'Somebody has opted out at this number or address. An owner or admin can review whether messages may go there again.':
    [
      'برای این شماره یا نشانی لغو اشتراک شده است. مالک یا مدیر می‌تواند دوباره فعالش کند.',
      'Bu numara veya adres artık mesaj istemiyor. Yeniden yazılabilmesi için sahip veya yöneticinin onayı gerekir.',
    ],
  'The customer must have asked for it after their last opt-out, and not in the future.': [
    'این زمان باید پس از آخرین لغو اشتراک باشد و در آینده نباشد.',
    'Müşterinin yeni isteği, mesaj istemediğini söylediği tarihten sonra olmalı ve gelecekte olmamalı.',
  ],
  'The customer’s consent to messages has changed.': [
    'رضایت مشتری دربارهٔ پیام‌ها تغییر کرد.',
    'Müşterinin mesaj izni değişti.',
  ],
})
