import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Ririda apps': ['اپلیکیشن‌های ریریدا', 'Ririda Uygulamaları'],
  'Ririda Apps': ['اپلیکیشن‌های ریریدا', 'Ririda Uygulamaları'],
  Ririda: ['ریریدا', 'Ririda'],
  'Open the tool you need without crowding your workspace.': [
    'ابزار مورد نیازتان را سریع باز کنید',
    'Çalışma alanınızı doldurmadan ihtiyacınız olan aracı açın.',
  ],
  'App Store': ['فروشگاه برنامه‌ها', 'Uygulama Mağazası'],
  'Workspace settings': ['تنظیمات ورکاسپیس', 'Çalışma alanı ayarları'],
  'Search apps': ['جستجوی اپ‌ها', 'Uygulamaları ara'],
  'Loading apps…': ['در حال بارگذاری برنامه‌ها…', 'Uygulamalar yükleniyor…'],
  'No matching app found.': ['اپی با این نام پیدا نشد.', 'Eşleşen uygulama bulunamadı.'],
  '{0} (Locked)': ['{0} (قفل)', '{0} (Kilitli)'],
})
