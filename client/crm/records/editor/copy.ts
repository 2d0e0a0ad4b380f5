import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText, textIn } = defineCopy({
  'Add lead': ['افزودن سرنخ', 'Aday ekle'],
  'Add deal': ['افزودن فرصت فروش', 'Fırsat ekle'],
  'Add ticket': ['افزودن درخواست پشتیبانی', 'Destek talebi ekle'],
  'Edit lead': ['ویرایش سرنخ', 'Adayı düzenle'],
  'Edit deal': ['ویرایش فرصت فروش', 'Fırsatı düzenle'],
  'Edit ticket': ['ویرایش درخواست پشتیبانی', 'Destek talebini düzenle'],
  'Custom properties': ['ویژگی‌های سفارشی', 'Kendi alanlarınız'],
  'Discard draft': ['دور انداختن پیش‌نویس', 'Taslağı sil'],
  'Convert to deal': ['تبدیل به فرصت فروش', 'Fırsata dönüştür'],
  'The lead stays with its history, and its people go on with the deal.': [
    'سرنخ با تاریخچه‌اش می‌ماند و افراد آن فرصت فروش را ادامه می‌دهند.',
    'Aday, geçmişiyle birlikte kalır. Sorumluları fırsatla da ilgilenir.',
  ],
})
