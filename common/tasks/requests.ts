export const requests = {
  TASK_COPY: ['Copy of a task', 'رونوشت تسک', 'Görev kopyası'],
  TASK_MERGE: ['Merged tasks', 'ادغام تسک‌ها', 'Birleştirilen görevler'],
  VIEW: ['New view', 'نمای جدید', 'Yeni görünüm'],
  FIELD: ['New field', 'فیلد جدید', 'Yeni alan'],
  ROUTINE: ['New routine', 'روتین جدید', 'Yeni rutin'],
} as const

type Own = typeof requests
declare module '#common/core/requests.ts' {
  interface RequestFamilies extends Own {}
}
