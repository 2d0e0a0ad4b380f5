import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Add condition': ['افزودن شرط', 'Koşul ekle'],
  'Add condition group': ['افزودن گروه شرط', 'Koşul grubu ekle'],
  'All conditions match': ['همه شرط‌ها برقرار باشند', 'Tüm koşullar sağlanıyor'],
  And: ['و', 'Ve'],
  and: ['و', 've'],
  'Any condition matches': ['حداقل یک شرط برقرار باشد', 'Herhangi bir koşul sağlanıyor'],
  'Choose a condition': ['انتخاب شرط', 'Koşul seçin'],
  'Choose person': ['انتخاب فرد', 'Kişi seçin'],
  Comparison: ['مقایسه', 'Karşılaştırma'],
  condition: ['شرط', 'koşul'],
  group: ['گروه', 'grup'],
  If: ['اگر', 'Eğer'],
  Match: ['برقراری شرط‌ها', 'Eşleşme'],
  Or: ['یا', 'Veya'],
  'Regular expression': ['عبارت باقاعده', 'Düzenli ifade'],
  'Remove condition': ['حذف شرط', 'Koşulu kaldır'],
  'This condition does not match': ['این شرط برقرار نباشد', 'Bu koşul sağlanmıyor'],
  Value: ['مقدار', 'Değer'],
  '{0} (not available)': ['{0} (در دسترس نیست)', '{0} (kullanılamıyor)'],
  '{0} not': ['{0} نه', '{0} değil'],
})
