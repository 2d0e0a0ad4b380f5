import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Are you sure?': ['مطمئن هستید؟', 'Emin misiniz?'],
  Confirm: ['تأیید', 'Onayla'],
  'Dismiss notification': ['بستن اعلان', 'Bildirimi kapat'],
  'Enter a value': ['مقداری وارد کنید', 'Bir değer girin'],
  'Notifications: {0}': ['اعلان‌ها: {0}', 'Bildirimler: {0}'],
  'Select an option': ['یک گزینه انتخاب کنید', 'Bir seçenek belirleyin'],
})
