import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Private notes': ['یادداشت‌های خصوصی', 'Özel notlar'],
  'Write a private note…': ['نوشتن یادداشت خصوصی…', 'Özel not yaz…'],
  'Save note': ['ذخیرهٔ یادداشت', 'Notu kaydet'],
  'No notes yet.': ['یادداشتی ثبت نشده است.', 'Henüz not yok.'],
  'Load more': ['بیشتر', 'Daha fazla'],
})
