import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Fill in another': ['یک فرم دیگر', 'Bir tane daha doldur'],
  'Form submitted': ['فرم ارسال شد', 'Form gönderildi'],
  'Some answers are missing or need another look:': [
    'برخی پاسخ‌ها جا مانده یا باید بازبینی شوند:',
    'Bazı yanıtlar eksik ya da yeniden bakılmalı:',
  ],
  Submit: ['ارسال', 'Gönder'],
  'Thank you. Your answers have arrived.': ['سپاس. پاسخ‌های شما رسید.', 'Teşekkürler. Yanıtlarınız ulaştı.'],
  'This form is not open': ['این فرم باز نیست', 'Bu form açık değil'],
  'Whoever has sent you the link can tell you more.': [
    'کسی که پیوند را برایتان فرستاده می‌تواند بیشتر بگوید.',
    'Bağlantıyı gönderen kişi daha fazlasını söyleyebilir.',
  ],
})
