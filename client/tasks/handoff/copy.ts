import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Send to a connected workspace': ['ارسال به ورکاسپیس متصل', 'Bağlı çalışma alanına gönder'],
})
