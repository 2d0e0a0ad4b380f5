import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'The code {0} is taken. Choose another one.': [
    'کد {0} قبلاً استفاده شده است. کد دیگری انتخاب کنید.',
    '{0} kodu kullanılıyor. Başka bir kod seçin.',
  ],
  'Two stages can not have the same code.': ['دو مرحله نمی‌توانند یک کد داشته باشند.', 'İki aşamanın kodu aynı olamaz.'],
  'There can be {0} of these at most.': ['حداکثر {0} مورد ممکن است.', 'Bunlardan en fazla {0} olabilir.'],
})
