import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  '{0} gave you a task': ['{0} تسکی به شما سپرد', '{0} size bir görev verdi'],
  'This task has too many subtasks to copy.': [
    'این تسک برای کپی شدن زیرتسک‌های بیش از حد دارد.',
    'Bu görevin kopyalanamayacak kadar çok alt görevi var.',
  ],
})
