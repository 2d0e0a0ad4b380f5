import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  '{0} mentioned you in “{1}”': ['{0} در «{1}» از شما نام برد', '{0}, “{1}” görevinde sizden söz etti'],
  '{0} replied in “{1}”': ['{0} در «{1}» پاسخ داد', '{0}, “{1}” görevinde yanıt verdi'],
  '{0} commented on “{1}”': ['{0} دربارهٔ «{1}» نظر داد', '{0}, “{1}” görevine yorum yaptı'],
  'The comment is empty.': ['نظر خالی است.', 'Yorum boş.'],
})
