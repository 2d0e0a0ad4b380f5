import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Ririda is under maintenance.': ['ریریدا در حال تعمیر است.', 'Ririda bakımda.'],
  'Please try again in a few minutes. We’ll reopen this page as soon as Ririda is ready.': [
    'لطفاً چند دقیقهٔ دیگر دوباره تلاش کنید. به‌محض آماده‌شدن ریریدا، همین صفحه دوباره باز می‌شود.',
    'Lütfen birkaç dakika sonra tekrar deneyin. Ririda hazır olduğunda bu sayfa kendiliğinden yeniden açılacak.',
  ],
  'Open release controls': ['باز کردن کنترل‌های انتشار', 'Sürüm kontrollerini aç'],
  'Checking availability…': ['در حال بررسی وضعیت ریریدا…', 'Ririda’nun durumu kontrol ediliyor…'],
  'We couldn’t reach Ririda. We’ll keep checking.': [
    'اتصال به ریریدا برقرار نشد. دوباره بررسی می‌کنیم.',
    'Ririda’ya ulaşılamadı. Kontrol etmeye devam edeceğiz.',
  ],
  'New version': ['نسخهٔ جدید', 'Yeni sürüm'],
  'A newer Ririda is on its way in': ['نسخهٔ تازه‌ای از ریریدا در راه است', 'Yeni bir Ririda sürümü geliyor'],
  'It will be ready in a moment. What you typed stays.': [
    'تا لحظه‌ای دیگر آماده می‌شود. آنچه نوشته‌اید می‌ماند.',
    'Birazdan hazır olacak. Yazdıklarınız yerinde duruyor.',
  ],
  'We keep checking by ourselves.': ['خودمان پیوسته بررسی می‌کنیم.', 'Kontrol etmeyi kendimiz sürdürüyoruz.'],
  'Show the update again': ['نمایش دوبارهٔ به‌روزرسانی', 'Güncellemeyi yeniden göster'],
  'Check now': ['بررسی کنید', 'Şimdi kontrol et'],
  Hide: ['پنهان کردن', 'Gizle'],
  'Page not found': ['صفحه پیدا نشد', 'Sayfa bulunamadı'],
  'Nothing lives at this address': ['در این نشانی چیزی نیست', 'Bu adreste bir şey yok'],
  'It may have moved, or the link lost a letter on the way.': [
    'شاید جابه‌جا شده یا حرفی از پیوند افتاده است.',
    'Taşınmış olabilir ya da bağlantıdan bir harf düşmüş olabilir.',
  ],
  'Back to {0}': ['بازگشت به {0}', 'Geri dön: {0}'],
})
