import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  '“{0}” was merged into another ticket. Undo that first.': [
    '«{0}» در درخواست دیگری ادغام شده است. ابتدا آن را واگرد کنید.',
    '“{0}” başka bir talebe birleştirildi. Önce bunu geri alın.',
  ],
  'This was undone already.': ['این پیش‌تر واگرد شده است.', 'Bu zaten geri alındı.'],
})
