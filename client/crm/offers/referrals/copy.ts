import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Partner referrals': ['معرفی مشتریان', 'İş ortağı önerileri'],
  'Prospect name': ['نام فرد معرفی‌شده', 'Önerilen kişinin adı'],
  'Contact supplied by prospect': ['راه تماسی که خود او داده است', 'Kişinin kendisinin verdiği iletişim bilgisi'],
  'I have permission to refer this prospect. This is not marketing consent.': [
    'اجازه دارم این فرد را معرفی کنم. این رضایت بازاریابی نیست.',
    'Bu kişiyi önermek için iznim var. Bu, pazarlama izni değildir.',
  ],
  'Submit reviewed referral': ['ثبت معرفی بازبینی‌شده', 'İncelenmiş öneriyi gönder'],
  'No referral proposals yet.': ['هنوز کسی معرفی نشده است.', 'Henüz öneri yok.'],
  'Only your own proposals are shown. Customer identity and consent are reviewed by staff.': [
    'فقط معرفی‌های خودتان نشان داده می‌شود. هویت و رضایت مشتری را همکاران ما بررسی می‌کنند.',
    'Yalnızca kendi önerileriniz gösterilir. Müşterinin kimliği ve izni ekip tarafından incelenir.',
  ],
})
