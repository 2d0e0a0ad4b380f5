import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  Loading: ['در حال بارگذاری', 'Yükleniyor'],
  'Loading content': ['در حال بارگذاری محتوا', 'İçerik yükleniyor'],
})
