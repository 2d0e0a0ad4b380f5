import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Public knowledge': ['دانش عمومی', 'Herkese açık bilgi'],
  'Dark theme': ['نمای تیره', 'Koyu tema'],
  'Light theme': ['نمای روشن', 'Açık tema'],
  'Approved knowledge': ['دانش تأییدشده', 'Onaylı bilgiler'],
  'Search articles': ['جستجوی مقاله‌ها', 'Makale ara'],
  'Checking current publication…': ['در حال بررسی انتشار فعلی…', 'Güncel yayın denetleniyor…'],
  'No current approved articles match this search.': [
    'هیچ مقالهٔ تأییدشدهٔ فعلی با این جستجو یافت نشد.',
    'Bu aramayla eşleşen güncel onaylı makale yok.',
  ],
  'Nothing is published here at the moment.': [
    'در حال حاضر چیزی در اینجا منتشر نشده است.',
    'Şu anda burada yayımlanmış bir şey yok.',
  ],
  'More approved articles': ['مقاله‌های تأییدشدهٔ بیشتر', 'Daha fazla onaylı makale'],
  'All articles': ['همهٔ مقاله‌ها', 'Tüm makaleler'],
  'This article is unavailable. Search current approved articles.': [
    'این مقاله در دسترس نیست. مقاله‌های تأییدشدهٔ فعلی را جستجو کنید.',
    'Bu makale kullanılamıyor. Güncel onaylı makalelerde arayın.',
  ],
})
