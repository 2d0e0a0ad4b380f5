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
  'Some deals lack what the stage “{0}” asks for: {1}. Say why they go there all the same.': [
    'بعضی فرصت‌ها چیزی را که مرحلهٔ «{0}» می‌خواهد ندارند: {1}. بنویسید چرا با این حال به آنجا می‌روند.',
    'Bazı fırsatlarda “{0}” aşamasının istedikleri eksik: {1}. Neden yine de oraya geçtiklerini yazın.',
  ],
  'Some deals lack what the stage “{0}” asks for, and it lets nobody pass: {1}. Choose another stage, or complete them first.':
    [
      'بعضی فرصت‌ها چیزی را که مرحلهٔ «{0}» می‌خواهد ندارند و این مرحله استثنا نمی‌پذیرد: {1}. مرحلهٔ دیگری انتخاب کنید یا نخست آن‌ها را کامل کنید.',
      'Bazı fırsatlarda “{0}” aşamasının istedikleri eksik ve istisna yapılamıyor: {1}. Başka bir aşama seçin ya da önce eksikleri tamamlayın.',
    ],
  'You may not let a deal pass here.': [
    'شما نمی‌توانید اینجا اجازهٔ عبور بدهید.',
    'Eksikleri olan bir fırsatı geçirme izniniz yok.',
  ],
})
