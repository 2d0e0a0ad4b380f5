import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'One original recovery Task is already linked.': ['برای این یک تسک پیگیری هست.', 'Bunun için zaten bir görev var.'],
})
