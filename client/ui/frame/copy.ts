import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { textIn, useText } = defineCopy({
  'Could not load. Retry': ['بارگذاری نشد؛ تلاش دوباره', 'Yüklenemedi. Tekrar dene'],
  'Add to favorites': ['افزودن به موارد دلخواه', 'Favorilere ekle'],
  'Remove from favorites': ['حذف از موارد دلخواه', 'Favorilerden kaldır'],
  'Allow a new tab to open the app while keeping your call or upload connected.': [
    'برای باز کردن برنامه و ادامه تماس یا بارگذاری، اجازه باز شدن زبانه جدید را بدهید.',
    'Aramanız veya yüklemeniz sürerken uygulamayı açmak için yeni bir sekmeye izin verin.',
  ],
})
