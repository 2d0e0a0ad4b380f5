import { defineCopy } from '#client/core/text/defineCopy.ts'

defineCopy({
  'Another window is still saving this. Please try again in a moment.': [
    'پنجره‌ای دیگر هنوز در حال ذخیرهٔ همین است. کمی بعد دوباره تلاش کنید.',
    'Başka bir pencere bunu hâlâ kaydediyor. Lütfen biraz sonra yeniden deneyin.',
  ],
  'The original request is unconfirmed. Resolve it before saving again.': [
    'نتیجه درخواست اصلی هنوز قطعی نیست. پیش از ذخیره تازه، آن را بررسی کنید.',
    'Önceki kaydın sonucu belli değil. Önce onu kontrol edin veya iptal edin.',
  ],
  'The request was cancelled. Nothing was saved.': [
    'درخواست لغو شد. چیزی ذخیره نشد.',
    'İstek iptal edildi. Hiçbir şey kaydedilmedi.',
  ],
  'This was done. You may not see any more what came of it.': [
    'این کار انجام شد. دیگر اجازهٔ دیدن نتیجهٔ آن را ندارید.',
    'Bu işlem yapıldı. Sonucunu artık göremezsiniz.',
  ],
  'Nobody can tell whether this was done. Please look before you do it again.': [
    'معلوم نیست که این کار انجام شده است یا نه. پیش از تکرار، آن را بررسی کنید.',
    'Bunun yapılıp yapılmadığı belli değil. Yeniden yapmadan önce lütfen bakın.',
  ],
})
