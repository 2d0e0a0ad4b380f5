import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  Documents: ['اسناد', 'Belgeler'],
  'Link a document': ['پیوند به یک سند', 'Bir belge bağla'],
  'The document was not linked': ['سند پیوند نشد', 'Belge bağlanmadı'],
  'The document is still linked': ['سند هنوز پیوند دارد', 'Belge hâlâ bağlı'],
  'The documents could not be loaded.': ['اسناد بارگذاری نشدند.', 'Belgeler yüklenemedi.'],
  'Remove link to {0}': ['حذف پیوند با {0}', '{0} bağlantısını kaldır'],
})
