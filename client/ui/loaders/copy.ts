import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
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
  Details: ['جزئیات', 'Ayrıntılar'],
  'Action Items': ['اقدام‌ها', 'Yapılacaklar'],
  Activity: ['فعالیت', 'Etkinlik'],
})
