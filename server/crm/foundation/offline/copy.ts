import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'This offline pack has expired. Prepare a fresh one.': [
    'مهلت این فایل تمام شده است. فایل تازه‌ای بسازید.',
    'Bu dosyanın süresi doldu. Yeni bir dosya hazırlayın.',
  ],
  'This note already stands on the record.': ['این یادداشت از پیش در پرونده ثبت شده است.', 'Bu not kayıtta zaten var.'],
})
