import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText, textIn } = defineCopy({
  Timesheet: ['تایم‌شیت', 'Zaman çizelgesi'],
  'Log time': ['ثبت زمان', 'Süre kaydet'],
  'Stop timer': ['توقف تایمر', 'Zamanlayıcıyı durdur'],
  'Timer started': ['تایمر شروع شد', 'Zamanlayıcı başladı'],
  'Could not start timer': ['شروع تایمر انجام نشد', 'Zamanlayıcı başlatılamadı'],
  'Could not stop timer': ['توقف تایمر انجام نشد', 'Zamanlayıcı durdurulamadı'],
  '{0} logged': ['{0} ثبت شد', '{0} kaydedildi'],

  'This timer ran on since {0}. How long did you work?': [
    'این تایمر از {0} روشن مانده است. چه مدت کار کردید؟',
    'Bu zamanlayıcı {0} tarihinden beri açık kaldı. Ne kadar çalıştınız?',
  ],
  'Time worked': ['مدت کار', 'Çalışılan süre'],
  'A day has 24 hours.': ['شبانه‌روز ۲۴ ساعت است.', 'Bir gün 24 saattir.'],
  Billable: ['قابل صورت‌حساب', 'Faturalandırılabilir'],
  'Logged so far': ['ثبت‌شده تاکنون', 'Şimdiye kadar kaydedilen'],
  'Your time so far': ['زمان شما تاکنون', 'Şimdiye kadarki süreniz'],
  'The time was not removed.': ['زمان حذف نشد.', 'Süre kaldırılmadı.'],
})
