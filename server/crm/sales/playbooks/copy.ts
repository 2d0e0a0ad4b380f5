import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'A stage can not ask for this field of a deal: {0}.': [
    'یک مرحله نمی‌تواند این فیلد فرصت فروش را لازم بداند: {0}.',
    'Bir aşama fırsatın şu alanını şart koşamaz: {0}.',
  ],
  'The stage “{0}” needs more first.': [
    'مرحلهٔ «{0}» ابتدا چیزهای دیگری لازم دارد.',
    '“{0}” aşaması için önce eksikler tamamlanmalı.',
  ],
  'You may not let a deal pass here.': [
    'شما نمی‌توانید اینجا اجازهٔ عبور بدهید.',
    'Burada bir fırsatın geçmesine izin veremezsiniz.',
  ],
})
