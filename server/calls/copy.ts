import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'This call has ended.': ['این تماس پایان یافته است.', 'Bu arama sona erdi.'],
})
