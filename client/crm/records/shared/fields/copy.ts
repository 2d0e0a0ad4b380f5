import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Write an amount such as {0}.': ['مبلغی مانند {0} بنویسید.', '{0} gibi bir tutar yazın.'],
  'Write a number.': ['یک عدد بنویسید.', 'Bir sayı yazın.'],
  'No date': ['بدون تاریخ', 'Tarih yok'],
  Customer: ['مشتری', 'Müşteri'],
  'Choose a customer': ['انتخاب مشتری', 'Müşteri seçin'],
  'Search customers': ['جستجوی مشتریان', 'Müşteri ara'],
  'No customer fits.': ['مشتری‌ای پیدا نشد.', 'Uyan müşteri yok.'],
  'Add a company': ['افزودن شرکت', 'Şirket ekle'],
  'Add a contact': ['افزودن مخاطب', 'Kişi ekle'],
  Phone: ['تلفن', 'Telefon'],
  Label: ['برچسب', 'Etiket', 'of a phone number, such as Office'],
  Extension: ['داخلی', 'Dahili', 'of a phone number'],
  Country: ['کشور', 'Ülke'],
  'Add phone number': ['افزودن شمارهٔ تلفن', 'Telefon numarası ekle'],
  'Add email address': ['افزودن نشانی ایمیل', 'E-posta adresi ekle'],
})
