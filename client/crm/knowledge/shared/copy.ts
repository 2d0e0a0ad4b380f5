/*
 * Holds the wording of the public knowledge screens in Persian and Turkish, keyed by the English
 * text. Components look it up through `useText`, so a key has to match the string given to `t`
 * exactly. Persian comes first in each pair and Turkish second; swapped, they would show in the
 * wrong language.
 */
import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Public knowledge': ['راهنماهای همگانی', 'Yardım makaleleri'],
  'Dark theme': ['نمای تیره', 'Koyu tema'],
  'Light theme': ['نمای روشن', 'Açık tema'],
  'Approved knowledge': ['راهنما', 'Yardım makaleleri'],
  'Search articles': ['جستجوی مقاله‌ها', 'Makale ara'],
  'Checking current publication…': ['در حال بارگذاری…', 'Kontrol ediliyor…'],
  'No current approved articles match this search.': ['مقاله‌ای پیدا نشد.', 'Bu aramaya uyan makale yok.'],
  'Nothing is published here at the moment.': [
    'در حال حاضر چیزی در اینجا منتشر نشده است.',
    'Şu anda burada makale yok.',
  ],
  'More approved articles': ['مقاله‌های بیشتر', 'Daha fazla makale'],
  'All articles': ['همهٔ مقاله‌ها', 'Tüm makaleler'],
  'This article is unavailable. Search current approved articles.': [
    'این مقاله دیگر در دسترس نیست. در مقاله‌های دیگر جستجو کنید.',
    'Bu makale artık yok. Diğer makalelerde arayın.',
  ],
})
