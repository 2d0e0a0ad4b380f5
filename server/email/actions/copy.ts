import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'There is a folder named “{0}” already.': [
    'پوشه‌ای با نام «{0}» از پیش وجود دارد.',
    '“{0}” adlı bir klasör zaten var.',
  ],
  'The name of a folder can not have “{0}” in it.': [
    'نام پوشه نمی‌تواند «{0}» داشته باشد.',
    'Klasör adında “{0}” bulunamaz.',
  ],
  'The mail server needs this folder under its name.': [
    'سرور ایمیل این پوشه را با همین نام لازم دارد.',
    'E-posta sunucusunun bu klasöre bu adla ihtiyacı var.',
  ],
})
