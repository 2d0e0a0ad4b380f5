/*
 * Holds the loaders' texts under their English wording, each with a Persian and a Turkish version
 * in that order. Components call `useText` and pass the English text as the key, so rewording a
 * key here means rewording it wherever it is used.
 */
import { defineCopy } from '#client/core/text/defineCopy.ts'

/**
 * Keys have to match to the letter. "Loading task" and "Loading task…" are two entries:
 * TaskOpeningDialog uses the first as its hidden title, TaskOpeningPlaceholder the second for its
 * loader and its spoken text.
 */
export const { useText } = defineCopy({
  'This part could not be loaded.': ['این بخش بارگیری نشد.', 'Bu bölüm yüklenemedi.'],
  'This part has stopped working.': ['این بخش از کار افتاد.', 'Bu bölüm çalışmayı durdurdu.'],
  'It opens as soon as the connection is back.': ['به‌محض برگشتن اتصال باز می‌شود.', 'Bağlantı gelir gelmez açılacak.'],
  'Update ready': ['به‌روزرسانی آماده است', 'Güncelleme hazır'],
  'New app files are available. Reload when you are ready to continue.': [
    'نسخهٔ تازه‌ای از برنامه آماده است. هر وقت آماده بودید، صفحه را دوباره بارگذاری کنید.',
    'Uygulamanın yeni sürümü hazır. Devam etmeye hazır olduğunuzda sayfayı yeniden yükleyin.',
  ],
  Reload: ['بارگذاری دوباره', 'Yeniden yükle'],
  'All else on this page goes on.': ['بقیهٔ این صفحه کار می‌کند.', 'Bu sayfadaki diğer her şey çalışmaya devam ediyor.'],
  Loading: ['در حال بارگذاری', 'Yükleniyor'],
  'Loading content': ['در حال بارگذاری محتوا', 'İçerik yükleniyor'],
  'Loading task…': ['در حال بارگذاری تسک…', 'Görev yükleniyor…'],
  'Loading task': ['در حال بارگذاری تسک', 'Görev yükleniyor'],
  'Fetching task details': ['در حال دریافت جزئیات تسک', 'Görev ayrıntıları alınıyor'],
  'Could not open task': ['تسک باز نشد', 'Görev açılamadı'],
  'Check your connection or task access, then try again.': [
    'اتصال یا دسترسی خود به تسک را بررسی و دوباره تلاش کنید.',
    'Bağlantınızı veya göreve erişiminizi kontrol edip tekrar deneyin.',
  ],
  'Try again or return to the previous page': [
    'دوباره تلاش کنید یا به صفحهٔ قبل برگردید',
    'Tekrar deneyin veya önceki sayfaya dönün',
  ],
  'Action Items': ['اقدام‌ها', 'Yapılacaklar'],
  'This page could not be loaded.': ['این صفحه بارگذاری نشد.', 'Bu sayfa yüklenemedi.'],
})
