import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Ririda is under maintenance.': ['ریریدا در حال تعمیر است.', 'Ririda bakımda.'],
  'Please try again in a few minutes. We’ll reopen this page as soon as Ririda is ready.': [
    'لطفاً چند دقیقهٔ دیگر دوباره تلاش کنید. به‌محض آماده‌شدن ریریدا، همین صفحه دوباره باز می‌شود.',
    'Lütfen birkaç dakika sonra tekrar deneyin. Ririda hazır olduğunda bu sayfa kendiliğinden yeniden açılacak.',
  ],
  Refresh: ['تازه‌سازی', 'Yenile'],
  'Checking availability…': ['در حال بررسی وضعیت ریریدا…', 'Ririda’nun durumu kontrol ediliyor…'],
  'We couldn’t reach Ririda. We’ll keep checking.': [
    'اتصال به ریریدا برقرار نشد. دوباره بررسی می‌کنیم.',
    'Ririda’ya ulaşılamadı. Kontrol etmeye devam edeceğiz.',
  ],
  'New version': ['نسخهٔ تازه', 'Yeni sürüm'],
  'A newer Ririda is on its way in': ['نسخهٔ تازه‌ای از ریریدا در راه است', 'Yeni bir Ririda sürümü geliyor'],
  'It will be ready in a moment. What you typed stays.': [
    'تا لحظه‌ای دیگر آماده می‌شود. آنچه نوشته‌اید می‌ماند.',
    'Birazdan hazır olacak. Yazdıklarınız yerinde duruyor.',
  ],
  'Check now': ['بررسی کنید', 'Şimdi kontrol et'],
  Hide: ['پنهان کردن', 'Gizle'],
})
