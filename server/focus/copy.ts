import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  '{0} says it can not wait': ['{0} می‌گوید نمی‌تواند منتظر بماند', '{0} bunun bekleyemeyeceğini söylüyor'],
  'They do not read this conversation.': ['او این گفتگو را نمی‌خواند.', 'Bu sohbeti okumuyor.'],
  'Say why it can not wait.': ['بگویید چرا نمی‌تواند منتظر بماند.', 'Neden bekleyemeyeceğini yazın.'],
  'They no longer focus, and hear of it anyway.': [
    'تمرکزشان تمام شده است و به‌هرحال باخبر می‌شوند.',
    'Artık odaklanmıyor ve zaten haberi olacak.',
  ],
  'You have notified them a moment ago. Please wait a little.': [
    'همین حالا به او خبر داده‌اید. لطفاً کمی صبر کنید.',
    'Ona az önce haber verdiniz. Lütfen biraz bekleyin.',
  ],
  'This time is over already. Choose a longer one.': [
    'این زمان گذشته است. زمان بیشتری انتخاب کنید.',
    'Bu süre çoktan doldu. Daha uzun bir süre seçin.',
  ],
  'Your focus time has ended already.': ['زمان تمرکز شما تمام شده است.', 'Odaklanma süreniz zaten bitti.'],
  'This focus time has no end.': ['این زمان تمرکز پایانی ندارد.', 'Bu odaklanma süresinin sonu yok.'],
})
