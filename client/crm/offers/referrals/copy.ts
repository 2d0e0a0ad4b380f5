import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Partner referrals': ['معرفی مشتریان', 'İş ortağı önerileri'],
  'Prospect name': ['نام فرد معرفی‌شده', 'Önerilen kişinin adı'],
  'Contact supplied by prospect': ['شماره یا ایمیل او', 'Kişinin kendisinin verdiği iletişim bilgisi'],
  'I have permission to refer this prospect. This is not marketing consent.': [
    'او اجازه داده است که معرفی‌اش کنم. این رضایت به دریافت تبلیغات نیست.',
    'Bu kişiyi önermek için iznim var. Bu, pazarlama izni değildir.',
  ],
  'Submit reviewed referral': ['ثبت معرفی', 'İncelenmiş öneriyi gönder'],
  'No referral proposals yet.': ['هنوز کسی معرفی نشده است.', 'Henüz öneri yok.'],
  'Only your own proposals are shown. Customer identity and consent are reviewed by staff.': [
    'فقط معرفی‌های خودتان را می‌بینید. همکاران ما با او هماهنگ می‌کنند.',
    'Yalnızca kendi önerileriniz gösterilir. Müşterinin kimliği ve izni ekip tarafından incelenir.',
  ],
})
