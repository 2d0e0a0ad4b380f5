import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'There is a task type named “{0}” already.': [
    'نوع تسکی با نام «{0}» از قبل هست.',
    '“{0}” adlı bir görev türü zaten var.',
  ],
  'This task type belongs to every workspace.': [
    'این نوع تسک در هر ورکاسپیس هست.',
    'Bu görev türü her çalışma alanında bulunur.',
  ],
})
