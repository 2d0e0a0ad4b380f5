import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'Enter your name to join.': ['برای پیوستن نامتان را بنویسید.', 'Katılmak için adınızı yazın.'],
  'Another meeting has this code already.': ['این کد از آنِ جلسه دیگری است.', 'Bu kod başka bir toplantıya ait.'],
  'The meeting begins as soon as its organizer is there.': [
    'جلسه با آمدن برگزارکننده آغاز می‌شود.',
    'Toplantı, düzenleyen kişi gelince başlar.',
  ],
})
