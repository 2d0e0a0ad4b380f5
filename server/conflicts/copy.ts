import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'Both versions of your change are kept': [
    'هر دو نسخهٔ تغییر شما نگه داشته شد',
    'Değişikliğinizin iki sürümü de saklandı',
  ],
  'Two versions of a task wait for your decision': [
    'دو نسخه از یک تسک منتظر تصمیم شماست',
    'Bir görevin iki sürümü kararınızı bekliyor',
  ],
})
