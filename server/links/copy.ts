import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'A task cannot be linked to itself.': ['یک تسک را نمی‌توان به خودش پیوند داد.', 'Bir görev kendisine bağlanamaz.'],
  'These tasks would wait for each other, and none could ever begin.': [
    'این تسک‌ها منتظر هم می‌ماندند و هیچ‌کدام هرگز شروع نمی‌شد.',
    'Bu görevler birbirini beklerdi ve hiçbiri başlayamazdı.',
  ],
  'This link belongs to other tasks.': ['این پیوند مال تسک‌های دیگری است.', 'Bu bağlantı başka görevlere ait.'],
})
