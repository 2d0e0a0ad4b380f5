import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'This offline pack has expired. Prepare a fresh one.': [
    'مهلت این بستهٔ آفلاین تمام شده است. بستهٔ تازه‌ای آماده کنید.',
    'Bu çevrimdışı paketin süresi doldu. Yeni bir paket hazırlayın.',
  ],
  'This note already stands on the record.': ['این یادداشت از پیش در پرونده ثبت شده است.', 'Bu not kayıtta zaten var.'],
})
