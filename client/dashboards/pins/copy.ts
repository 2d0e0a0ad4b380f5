import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'There is no such chart.': ['چنین نموداری وجود ندارد.', 'Böyle bir grafik yok.'],
  'The list of this chart is gone, or closed to you.': [
    'لیست این نمودار دیگر نیست، یا برای شما بسته است.',
    'Bu grafiğin listesi artık yok ya da size kapalı.',
  ],
  Charts: ['نمودارها', 'Grafikler'],
  'Download CSV': ['دانلود CSV', 'CSV indir'],

  'New chart': ['نمودار جدید', 'Yeni grafik'],
  'New chart · {0}': ['نمودار تازه · {0}', 'Yeni grafik · {0}'],
  'You do not have this app.': ['این برنامه را ندارید.', 'Bu uygulamaya sahip değilsiniz.'],
  'Nothing to count yet.': ['هنوز چیزی برای شمردن نیست.', 'Henüz sayılacak bir şey yok.'],
  Measure: ['معیار', 'Ölçü'],
  'Group by': ['گروه‌بندی بر اساس', 'Gruplama ölçütü'],
  'Show as': ['نمایش به صورت', 'Gösterim biçimi'],
  Bars: ['ستونی', 'Çubuklar'],
  Ring: ['حلقه‌ای', 'Halka'],
  'New report': ['گزارش جدید', 'Yeni rapor'],
  Apply: ['اعمال', 'Uygula'],
  'Choose what it shows': ['انتخاب آنچه نشان می‌دهد', 'Ne göstereceğini seç'],

  Pin: ['سنجاق کردن', 'Sabitle'],
  Pinned: ['سنجاق شد', 'Sabitlendi', 'to a page'],
  Page: ['صفحه', 'Sayfa'],
  Overview: ['نمای کلی', 'Genel bakış'],
  'Your pages could not be loaded.': ['صفحه‌های شما بارگذاری نشد.', 'Sayfalarınız yüklenemedi.'],
  'It is on this page already.': ['همین حالا در این صفحه هست.', 'Zaten bu sayfada.'],
  'This page is full. Choose another one.': [
    'این صفحه پر است. صفحهٔ دیگری برگزینید.',
    'Bu sayfa dolu. Başka birini seçin.',
  ],
})
