import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Partner referrals': ['معرفی مشتریان', 'Başkalarını önerin'],
  'Prospect name': ['نام فرد معرفی‌شده', 'Önerilen kişinin adı'],
  'Contact supplied by prospect': ['شماره یا ایمیل او', 'Telefonu veya e-postası'],
  'I have permission to refer this prospect. This is not marketing consent.': [
    'او اجازه داده است که معرفی‌اش کنم. این رضایت به دریافت تبلیغات نیست.',
    'Bu kişinin bilgilerini vermem için iznim var. Bu, ona tanıtım mesajı gönderilebileceği anlamına gelmez.',
  ],
  'Submit reviewed referral': ['ثبت معرفی', 'Öner'],
  'No referral proposals yet.': ['هنوز کسی معرفی نشده است.', 'Henüz öneri yok.'],
  'Only your own proposals are shown. Customer identity and consent are reviewed by staff.': [
    'فقط معرفی‌های خودتان را می‌بینید. همکاران ما با او هماهنگ می‌کنند.',
    'Burada yalnızca kendi önerileriniz görünür. Önerdiğiniz kişiyle ekibimiz ilgilenir.',
  ],
})
