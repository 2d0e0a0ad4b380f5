import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Add contact': ['افزودن مخاطب', 'Kişi ekle'],
  'Add company': ['افزودن شرکت', 'Şirket ekle'],
  'Edit contact': ['ویرایش مخاطب', 'Kişiyi düzenle'],
  'Edit company': ['ویرایش شرکت', 'Şirketi düzenle'],
  Person: ['شخص', 'Kişi', 'a sort of customer'],
  Company: ['شرکت', 'Şirket', 'a sort of customer'],
  Kind: ['نوع', 'Tür'],
  Name: ['نام', 'Ad'],
  Save: ['ذخیره', 'Kaydet'],
  Phone: ['تلفن', 'Telefon'],
  Email: ['ایمیل', 'E-posta'],
  Label: ['برچسب', 'Etiket', 'of a phone number, such as Office'],
  Extension: ['داخلی', 'Dahili', 'of a phone number'],
  Country: ['کشور', 'Ülke'],
  'Add phone number': ['افزودن شمارهٔ تلفن', 'Telefon numarası ekle'],
  'Add email address': ['افزودن نشانی ایمیل', 'E-posta adresi ekle'],
  Remove: ['حذف', 'Kaldır'],
  'These customers have the same number or address:': [
    'این مشتریان همین شماره یا نشانی را دارند:',
    'Şu müşterilerde aynı numara veya adres var:',
  ],
  'Why are both right?': ['چرا هر دو درست‌اند؟', 'Neden ikisi de doğru?'],
})
