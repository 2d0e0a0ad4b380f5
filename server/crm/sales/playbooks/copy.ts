import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'A stage can not ask for this field of a deal: {0}.': [
    'یک مرحله نمی‌تواند این فیلد فرصت فروش را لازم بداند: {0}.',
    'Bu alan bir aşama için zorunlu yapılamaz: {0}.',
  ],
  'The stage “{0}” needs more first.': [
    'برای مرحلهٔ «{0}» هنوز چیزی کم است.',
    '“{0}” aşaması için önce eksikler tamamlanmalı.',
  ],
  'You may not let a deal pass here.': [
    'شما نمی‌توانید اینجا اجازهٔ عبور بدهید.',
    'Eksikleri olan bir fırsatı geçirme izniniz yok.',
  ],
})
