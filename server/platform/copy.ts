import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'Changed when people are signed out': [
    'زمان خروج خودکار افراد را تغییر داد',
    'Kişilerin ne zaman çıkış yapacağını değiştirdi',
  ],
  'Worked on a crash report': ['به یک گزارش خطا رسیدگی کرد', 'Bir hata raporuyla ilgilendi'],
})
