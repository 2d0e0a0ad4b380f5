import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText, textIn } = defineCopy({
  'Focus mode': ['حالت تمرکز', 'Odak modu'],
  'Quiet until {0}': ['ساکت تا {0}', '{0} saatine kadar sessiz'],
  'Quiet until you end it': ['ساکت تا وقتی پایانش دهید', 'Siz bitirene kadar sessiz'],
  'Your focus time is over': ['زمان تمرکز شما تمام شد', 'Odaklanma süreniz bitti'],
  '{0} notifications have waited for you': ['{0} اعلان منتظر شما بوده است', '{0} bildirim sizi bekledi'],
  '1 notification has waited for you': ['۱ اعلان منتظر شما بوده است', '1 bildirim sizi bekledi'],
  Review: ['بررسی', 'İncele'],
})
