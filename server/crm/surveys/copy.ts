import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'This form cannot be sent to customers any more.': [
    'این فرم را دیگر نمی‌توان برای مشتریان فرستاد.',
    'Bu form artık müşterilere gönderilemez.',
  ],
  'This account does not permit service messages.': [
    'این مشتری با دریافت پیام‌های خدمات موافقت نکرده است.',
    'Bu müşteri hizmet mesajlarına izin vermiyor.',
  ],
  'You have answered this already.': ['به این پیش‌تر پاسخ داده‌اید.', 'Bunu zaten yanıtladınız.'],
  'This account is asked for that already.': [
    'این نظرسنجی پیش‌تر برای این حساب فرستاده شده است.',
    'Bu anket bu müşteriye zaten gönderildi.',
  ],
  'A customer gives {0} of 5 stars': ['امتیاز مشتری: {0} از ۵ ستاره', 'Müşterinin puanı: 5 üzerinden {0} yıldız'],
  'A customer has answered a survey': ['مشتری به نظرسنجی پاسخ داد', 'Bir müşteri anketi yanıtladı'],
  '{0} asks how it went': ['{0} می‌پرسد چطور بود', '{0} nasıl geçtiğini soruyor'],
  Answer: ['پاسخ دادن', 'Yanıtla', 'a survey'],
  'Please tell us how it went: {0}': ['لطفاً بگویید چطور بود: {0}', 'Lütfen nasıl geçtiğini söyleyin: {0}'],
})
