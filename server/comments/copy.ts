import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'Comment on “{0}”: {1}': ['نظر روی «{0}»: {1}', '“{0}” görevine yorum: {1}'],
  '{0} mentioned you: {1}': ['{0} از شما نام برد: {1}', '{0} sizden söz etti: {1}'],
  '{0} posted a video': ['{0} یک ویدیو ارسال کرد', '{0} bir video paylaştı'],
  '{0} replied: {1}': ['{0} پاسخ داد: {1}', '{0} yanıt verdi: {1}'],
  '{0} commented: {1}': ['{0} نظر داد: {1}', '{0} yorum yaptı: {1}'],
  'This comment is about another task.': ['این نظر دربارهٔ تسک دیگری است.', 'Bu yorum başka bir görevle ilgili.'],
  'The comment is empty.': ['نظر خالی است.', 'Yorum boş.'],
})
