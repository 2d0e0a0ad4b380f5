import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'After an opt-out, an owner or admin reviews a re-subscription.': [
    'اگر کسی لغو اشتراک کرده باشد، فقط مالک یا مدیر می‌تواند دوباره فعالش کند.',
    'Mesaj istemediğini söyleyen birine yeniden yazılabilmesi için sahip veya yöneticinin onayı gerekir.',
  ],
  'All messages': ['همهٔ پیام‌ها', 'Tüm mesajlar'],
  'Approval applies only to this person, contact method and purpose. Suppression history and other people’s consent are preserved. START alone is not consent; the new customer instruction must follow the latest recorded STOP.':
    [
      'این فقط برای همین شخص، همین شماره یا ایمیل و همین نوع پیام است. فرستادن START به‌تنهایی رضایت نیست: مشتری باید پس از آخرین لغو، دوباره خواسته باشد.',
      'İzin yalnızca bu kişi, bu numara veya adres ve bu tür mesajlar için geçerlidir. Müşterinin yalnızca START yazması yetmez; son STOP mesajından sonra yeniden istediğini belirtmiş olmalı.',
    ],
  'Approve reviewed re-subscription': ['فعال کردن دوباره', 'Yeniden izin ver'],
  'Consent status': ['رضایت', 'Ne dedi'],
  'Contact verification or an incoming message does not establish consent. An opt-out suppresses this destination for this channel across the workspace.':
    [
      'داشتن شماره یا رسیدن پیامی از مشتری به معنای رضایت نیست. اگر مشتری لغو کند، هیچ‌کس در این ورکاسپیس دیگر به این شماره یا ایمیل پیام نمی‌فرستد.',
      'Müşterinin size yazması, mesaj almak istediği anlamına gelmez. “Mesaj istemiyor” seçerseniz bu numaraya veya adrese kimse bu yoldan yazamaz.',
    ],
  'Customer instruction time (UTC)': ['کی گفته است (UTC)', 'Ne zaman söyledi (UTC)'],
  'Evidence that this person controls this contact method': [
    'از کجا می‌دانید این شماره یا ایمیل از آنِ اوست؟',
    'Bu numaranın veya adresin ona ait olduğunu nereden biliyorsunuz?',
  ],
  'Evidence, method and time of customer instruction': ['کی و چگونه گفته است؟', 'Ne zaman, nasıl söyledi?'],
  'I reviewed this exact person, destination, purpose and current evidence.': [
    'شخص، شماره یا ایمیل و نوع پیام درست است.',
    'Kişiyi, numarayı veya adresi ve ne için izin verdiğini kontrol ettim.',
  ],
  'Latest recorded STOP:': ['آخرین لغو:', 'Son STOP mesajı:'],
  Marketing: ['بازاریابی', 'Tanıtım', 'purpose of a message'],
  'Messaging consent': ['رضایت دریافت پیام', 'Mesaj izni'],
  'New customer instruction evidence': ['کی و چگونه دوباره خواسته است؟', 'Yeniden istediğini nereden biliyorsunuz?'],
  'Not recorded': ['ثبت نشده', 'Sorulmadı', 'consent'],
  'Noted on {0}:': ['ثبت‌شده در {0}:', '{0} tarihinde kaydedildi:'],
  'Opted out': ['لغو اشتراک', 'Mesaj istemiyor'],
  Permitted: ['رضایت داده', 'İzin verildi'],
  'Own page': ['پورتال مشتری', 'Kendi sayfası', 'of a customer'],
  'Phone number channel': ['کانال', 'Hangi yoldan'],
  Previous: ['قبلی', 'Önceki', 'page'],
  'Purpose: {0}': ['نوع پیام: {0}', 'Ne için: {0}'],
  Record: ['ثبت', 'Kaydet', 'consent'],
  'Record messaging consent': ['ثبت رضایت دریافت پیام', 'Kaydet'],
  'Review messaging re-subscription': ['فعال کردن دوبارهٔ پیام‌ها', 'Yeniden mesaj izni'],
  'Review re-subscription': ['فعال کردن دوباره', 'Yeniden izin ver'],
  'Review the customer’s new instruction and evidence.': [
    'ببینید مشتری چه خواسته است.',
    'Müşteri yeniden mesaj istediğini ne zaman, nasıl söyledi?',
  ],
  'Service replies': ['پاسخ‌های خدمات', 'Hizmet mesajları'],
  'The current approval is still valid.': ['رضایت کنونی هنوز معتبر است.', 'İzin hâlâ geçerli.'],
  'Voice calls': ['تماس صوتی', 'Sesli aramalar'],
})
