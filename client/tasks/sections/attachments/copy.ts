import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  Attachments: ['پیوست‌ها', 'Ekler'],
  'Add a file': ['افزودن فایل', 'Dosya ekle'],
  'Drop files here': ['فایل‌ها را اینجا رها کنید', 'Dosyaları buraya bırakın'],
})
