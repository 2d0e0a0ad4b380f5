import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'Something has changed since the preview. Look at it again.': [
    'از زمان پیش‌نمایش چیزی تغییر کرده است. دوباره نگاه کنید.',
    'Bu arada bir şey değişti. Nelerin ekleneceğine yeniden bakın.',
  ],
  'The property “{0}” has the same code, and holds something else.': [
    'ویژگی «{0}» همین کد را دارد، ولی از نوع دیگری است.',
    'Aynı kodlu bir “{0}” alanı var, ama başka türde.',
  ],
  'There is no space yet in which the form could lie. Make one first.': [
    'هنوز فضایی برای این فرم نیست. ابتدا یکی بسازید.',
    'Formu koyacak bir alan henüz yok. Önce bir tane oluşturun.',
  ],
})
