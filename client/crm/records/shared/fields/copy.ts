import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Write an amount such as {0}.': ['مبلغی مانند {0} بنویسید.', '{0} gibi bir tutar yazın.'],
  'Write a number from {0} to {1}.': ['عددی از {0} تا {1} بنویسید.', '{0} ile {1} arasında bir sayı yazın.'],
  'Write a number.': ['یک عدد بنویسید.', 'Bir sayı yazın.'],
  'No date': ['بدون تاریخ', 'Tarih yok'],
  Customer: ['مشتری', 'Müşteri'],
  'Choose a customer': ['انتخاب مشتری', 'Müşteri seçin'],
  'Search customers': ['جستجوی مشتریان', 'Müşteri ara'],
  'No customer fits.': ['مشتری‌ای پیدا نشد.', 'Uyan müşteri yok.'],
  'Add a company': ['افزودن شرکت', 'Şirket ekle'],
  'Add a contact': ['افزودن مخاطب', 'Kişi ekle'],
  'Former option: {0}': ['گزینهٔ پیشین: {0}', 'Eski seçenek: {0}'],
  Phone: ['تلفن', 'Telefon'],
  Label: ['برچسب', 'Etiket', 'of a phone number, such as Office'],
  Extension: ['داخلی', 'Dahili', 'of a phone number'],
  Country: ['کشور', 'Ülke'],
  'Add phone number': ['افزودن شمارهٔ تلفن', 'Telefon numarası ekle'],
  'Add email address': ['افزودن نشانی ایمیل', 'E-posta adresi ekle'],
  'Your role keeps some fields as they are.': [
    'نقش شما اجازهٔ تغییر برخی فیلدها را نمی‌دهد.',
    'Rolünüz bazı alanları değiştirmenize izin vermiyor.',
  ],
})
