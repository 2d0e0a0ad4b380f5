import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Choose date': ['انتخاب تاریخ', 'Tarih seç'],
  'Start date': ['تاریخ شروع', 'Başlangıç tarihi'],
  'Due date': ['سررسید', 'Bitiş tarihi'],
  'Calendar type': ['نوع تقویم', 'Takvim türü'],
  Gregorian: ['میلادی', 'Miladi'],
  Jalali: ['شمسی', 'Celali'],
  'Selected date': ['تاریخ انتخاب‌شده', 'Seçilen tarih'],
  'No date selected': ['تاریخی انتخاب نشده', 'Tarih seçilmedi'],
  Assignee: ['مسئول', 'Atanan'],
  'Select assignees': ['انتخاب مسئولان', 'Atananları seç'],
  'Search name or email...': ['جستجوی نام یا ایمیل…', 'Ad veya e-posta ara...'],
  'No members found.': ['عضوی پیدا نشد.', 'Üye bulunamadı.'],
  Hours: ['ساعت', 'Saat'],
  Minutes: ['دقیقه', 'Dakika'],
  h: ['س', 'sa'],
  m: ['د', 'dk'],
})
