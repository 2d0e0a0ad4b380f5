import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Ririda is under maintenance.': ['ریریدا در دست تعمیر است.', 'Ririda şu anda bakımda.'],
})
