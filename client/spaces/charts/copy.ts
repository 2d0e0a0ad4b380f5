import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  Nobody: ['هیچ‌کس', 'Hiç kimse'],
  'Tasks by Assignee': ['تسک‌ها بر اساس مسئول', 'Atanana göre görevler'],
  'Tasks by List': ['تسک‌ها بر اساس لیست', 'Listeye göre görevler'],
  'The tasks could not be counted.': ['تسک‌ها شمرده نشدند.', 'Görevler sayılamadı.'],
  'Workload by Status': ['حجم کار بر اساس وضعیت', 'Duruma göre iş yükü'],
})
