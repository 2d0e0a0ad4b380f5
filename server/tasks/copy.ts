import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  '{0} mentioned you in “{1}”': ['{0} در «{1}» از شما نام برد', '{0}, “{1}” görevinde sizden söz etti'],
  '{0} moved “{1}” to {2}': ['{0} وضعیت «{1}» را به {2} تغییر داد', '{0}, “{1}” görevini şuna taşıdı: {2}'],
  '{0} changed the due date of “{1}”': [
    '{0} سررسید «{1}» را تغییر داد',
    '{0}, “{1}” görevinin bitiş tarihini değiştirdi',
  ],
  'No due date': ['بدون سررسید', 'Bitiş tarihi yok'],
  '{0} gave you a task': ['{0} تسکی به شما سپرد', '{0} size bir görev verdi'],
  'This task has too many subtasks to copy.': [
    'این تسک برای کپی شدن زیرتسک‌های بیش از حد دارد.',
    'Bu görevin kopyalanamayacak kadar çok alt görevi var.',
  ],
})
