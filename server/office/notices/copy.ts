import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'This notice was sent already, as it was written first.': [
    'این اطلاعیه پیش‌تر به همان شکلی که نخست نوشته شد ارسال شده است.',
    'Bu bildirim ilk yazıldığı hâliyle zaten gönderildi.',
  ],
  'There is nobody in the company to receive this notice.': [
    'در شرکت کسی نیست که این اطلاعیه را دریافت کند.',
    'Şirkette bu bildirimi alacak kimse yok.',
  ],
})
