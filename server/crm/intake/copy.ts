import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'Somebody has connected this response already.': [
    'کسی پیش‌تر این پاسخ را متصل کرده است.',
    'Bu yanıtı biri zaten bağladı.',
  ],
  'This response has changed since you read it. Please review it again.': [
    'این پاسخ پس از خواندن شما تغییر کرده است. لطفاً دوباره بازبینی کنید.',
    'Siz okuduktan sonra bu yanıt değişti. Lütfen yeniden inceleyin.',
  ],
})
