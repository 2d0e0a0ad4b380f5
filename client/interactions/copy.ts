import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  Interactions: ['تعامل‌ها', 'Etkileşimler'],
  'All connections': ['همهٔ اتصال‌ها', 'Tüm bağlantılar'],
  'This connection has ended, or is closed to you.': [
    'این اتصال پایان یافته یا برای شما بسته است.',
    'Bu bağlantı sona erdi veya size kapalı.',
  ],

  'Collaboration icon': ['آیکون همکاری', 'İş birliği simgesi'],
  'This same icon appears for both the collaboration channel and space.': [
    'همین آیکون هم برای کانال همکاری و هم برای فضای آن نمایش داده می‌شود.',
    'Aynı simge hem iş birliği kanalında hem de alanında görünür.',
  ],
  'Collaboration icon type': ['نوع آیکون همکاری', 'İş birliği simgesi türü'],
  'Two workspace logos': ['لوگوی دو ورکاسپیس', 'İki çalışma alanının logosu'],
  'Default collaboration identity': ['هویت پیش‌فرض همکاری', 'Varsayılan iş birliği kimliği'],
  'Custom channel icon': ['آیکون سفارشی کانال', 'Özel kanal simgesi'],
  'Choose one icon and color': ['یک آیکون و رنگ انتخاب کنید', 'Bir simge ve renk seçin'],
  collaboration: ['همکاری', 'iş birliği'],
  'Save icon': ['ذخیرهٔ آیکون', 'Simgeyi kaydet'],
  'Collaboration icon was not saved': ['آیکون همکاری ذخیره نشد', 'İş birliği simgesi kaydedilmedi'],
  'Collaboration icon saved': ['آیکون همکاری ذخیره شد', 'İş birliği simgesi kaydedildi'],
})
