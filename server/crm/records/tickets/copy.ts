import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  '“{0}” was merged into another ticket. Undo that first.': [
    '«{0}» در درخواست دیگری ادغام شده است. ابتدا آن ادغام را لغو کنید.',
    '“{0}” başka bir taleple birleştirildi. Önce bunu geri alın.',
  ],
  'This was undone already.': ['این کار پیش‌تر لغو شده است.', 'Bu zaten geri alındı.'],
})
