import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  Timesheet: ['تایم‌شیت', 'Zaman çizelgesi'],
  'Time log': ['زمان کار', 'Süre kaydı'],
  'No time logged yet.': ['هنوز زمانی ثبت نشده است.', 'Henüz süre kaydedilmedi.'],
  'You have logged no time yet.': ['هنوز زمانی ثبت نکرده‌اید.', 'Henüz süre kaydetmediniz.'],
  'Log time': ['ثبت زمان', 'Süre kaydet'],
  'Start timer': ['شروع تایمر', 'Zamanlayıcıyı başlat'],
  'Stop timer': ['توقف تایمر', 'Zamanlayıcıyı durdur'],
})
