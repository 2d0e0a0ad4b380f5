import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  '{0}: enter a whole amount in toman or rials.': [
    '{0}: مبلغی کامل به تومان یا ریال وارد کنید.',
    '{0}: toman veya riyal olarak tam bir tutar girin.',
  ],
  'Next you pay {0}.': ['سپس {0} می‌پردازید.', 'Ardından {0} ödersiniz.'],
})
