import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'Somebody has connected this response already.': [
    'کسی پیش‌تر این پاسخ را به پرونده‌ای وصل کرده است.',
    'Bu yanıtı biri zaten bağladı.',
  ],
  'This response has changed since you read it. Please review it again.': [
    'این پاسخ در این میان تغییر کرده است. لطفاً دوباره بررسی کنید.',
    'Yanıt bu arada değişti. Lütfen yeniden bakın.',
  ],
})
