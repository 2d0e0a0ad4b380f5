import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Choose a role': ['یک نقش انتخاب کنید', 'Bir rol seçin'],
  Customer: ['مشتری', 'Müşteri'],
  Edit: ['ویرایش', 'Düzenle'],
  Export: ['خروجی گرفتن', 'Dışa aktar'],
  'Everybody sees this field.': ['همه این فیلد را می‌بینند.', 'Bu alanı herkes görür.'],
  Field: ['فیلد', 'Alan'],
  'Field access': ['دسترسی فیلدها', 'Alan erişimi'],
  Readable: ['خواندنی', 'Okunabilir'],
  Restricted: ['محدود', 'Kısıtlı'],
  'Save field access': ['ذخیرهٔ دسترسی فیلدها', 'Alan erişimini kaydet'],
  'Use existing workspace roles to control viewing, editing and exporting independently.': [
    'با نقش‌های موجود، مشاهده، ویرایش و خروجی گرفتن را جداگانه کنترل کنید.',
    'Görüntüleme, düzenleme ve dışa aktarmayı mevcut rollerle ayrı ayrı yönetin.',
  ],
  View: ['مشاهده', 'Görüntüle'],
  'Workspace role': ['نقش ورکاسپیس', 'Çalışma alanı rolü'],
})
