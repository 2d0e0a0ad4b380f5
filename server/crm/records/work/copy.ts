import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'One original recovery Task is already linked.': [
    'یک تسک بازیابی از پیش متصل است.',
    'Bir geri kazanma görevi zaten bağlı.',
  ],
})
