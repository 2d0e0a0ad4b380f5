import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  Timesheet: ['تایم‌شیت', 'Zaman çizelgesi'],
  'Log time': ['ثبت زمان', 'Süre kaydet'],
  'Start timer': ['شروع تایمر', 'Zamanlayıcıyı başlat'],
  'Stop timer': ['توقف تایمر', 'Zamanlayıcıyı durdur'],
})
