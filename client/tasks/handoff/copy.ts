import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Mention related workspace': ['منشن ورکاسپیس مرتبط', 'İlgili çalışma alanından bahset'],
})
