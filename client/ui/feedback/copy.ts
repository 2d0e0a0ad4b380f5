import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Are you sure you want to remove “{0}”?': [
    'آیا از حذف «{0}» مطمئن هستید؟',
    '“{0}” öğesini kaldırmak istediğinizden emin misiniz?',
  ],
  'Are you sure?': ['مطمئن هستید؟', 'Emin misiniz?'],
  'Leave without saving?': ['بدون ذخیره خارج می‌شوید؟', 'Kaydetmeden çıkılsın mı?'],
  'What you have changed here is not saved yet.': [
    'تغییرهایی که اینجا داده‌اید هنوز ذخیره نشده است.',
    'Burada yaptığınız değişiklikler henüz kaydedilmedi.',
  ],
  Leave: ['خروج', 'Çık'],
  'Stay here': ['ماندن در اینجا', 'Burada kal'],
  Confirm: ['تأیید', 'Onayla'],
  'Dismiss notification': ['بستن اعلان', 'Bildirimi kapat'],
  'Enter a value': ['مقداری وارد کنید', 'Bir değer girin'],
  'Notifications: {0}': ['اعلان‌ها: {0}', 'Bildirimler: {0}'],
  Remove: ['حذف', 'Kaldır', 'in the question before it'],
  'Select an option': ['یک گزینه انتخاب کنید', 'Bir seçenek belirleyin'],
  'this item': ['این مورد', 'bu öğe'],
})
