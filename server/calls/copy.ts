import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'This call has ended.': ['این تماس پایان یافته است.', 'Bu arama sona erdi.'],
  'Join the call first.': ['نخست به تماس بپیوندید.', 'Önce aramaya katılın.'],
  '{0} is calling': ['{0} تماس می‌گیرد', '{0} arıyor'],
})
