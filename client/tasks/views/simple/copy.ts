import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Total tasks': ['همهٔ تسک‌ها', 'Toplam görev'],
  Completed: ['انجام‌شده', 'Tamamlanan'],
  'Priority distribution': ['پراکندگی اولویت‌ها', 'Öncelik dağılımı'],
  'No date': ['بدون تاریخ', 'Tarih yok'],
  '1 task': ['۱ تسک', '1 görev'],
  '{0} tasks': ['{0} تسک', '{0} görev'],
  'The first {0} of {1} tasks': ['{0} تسک اول از {1}', '{1} görevin ilk {0} tanesi'],
  'Tasks with location': ['تسک‌های دارای مکان', 'Konumu olan görevler'],
  'No task locations available.': ['هیچ تسکی مکان ندارد.', 'Konumu olan görev yok.'],
  'No description.': ['بدون توضیح.', 'Açıklama yok.'],
  'Task Form': ['فرم تسک‌ها', 'Görev formu'],
  'List mind map': ['نقشهٔ ذهنی لیست', 'Liste zihin haritası'],
  Ideas: ['ایده‌ها', 'Fikirler'],
  'In progress': ['در حال انجام', 'Devam ediyor'],
  Done: ['انجام‌شده', 'Tamamlandı', 'a status'],
})
