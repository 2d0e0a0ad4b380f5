import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'The code {0} is taken. Choose another one.': [
    'کد {0} قبلاً استفاده شده است. کد دیگری انتخاب کنید.',
    '{0} kodu kullanılıyor. Başka bir kod seçin.',
  ],
  'The stage “{0}” still has deals, archived ones included: {1}. Move them to another stage first.': [
    'در مرحلهٔ «{0}» هنوز فرصت فروش هست، با بایگانی‌شده‌ها: {1}. ابتدا آن‌ها را به مرحلهٔ دیگری ببرید.',
    '“{0}” aşamasında hâlâ fırsat var (arşivdekilerle birlikte {1}). Önce onları başka bir aşamaya taşıyın.',
  ],
  'There can be {0} of these at most.': ['حداکثر {0} مورد ممکن است.', 'Bunlardan en fazla {0} olabilir.'],
  'Two stages can not have the same code.': ['دو مرحله نمی‌توانند یک کد داشته باشند.', 'İki aşamanın kodu aynı olamaz.'],
  '“{0}” still has open deals: {1}. Close them first, or move them to another pipeline.': [
    '«{0}» هنوز فرصت‌های باز دارد: {1}. ابتدا آن‌ها را ببندید یا به مسیر دیگری ببرید.',
    '“{0}” içinde hâlâ açık fırsat var: {1}. Önce onları kapatın ya da başka bir satış sürecine taşıyın.',
  ],
  '“{0}” still has open tickets: {1}. Close them first, or move them to another queue.': [
    '«{0}» هنوز درخواست‌های باز دارد: {1}. ابتدا آن‌ها را ببندید یا به صف دیگری ببرید.',
    '“{0}” içinde hâlâ açık talep var: {1}. Önce onları kapatın ya da başka bir kuyruğa taşıyın.',
  ],
})
