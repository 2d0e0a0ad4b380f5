import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'Another room has this address already.': ['اتاق دیگری این نشانی را دارد.', 'Bu adres başka bir odaya ait.'],
  'There is no place left in this room.': ['در این اتاق جای خالی نمانده است.', 'Bu odada yer kalmadı.'],
  '{0} has let you into {1}': ['{0} شما را به {1} راه داد', '{0} sizi {1} odasına aldı'],
  '{0} wants to join {1}': ['{0} می‌خواهد به {1} بپیوندد', '{0}, {1} odasına katılmak istiyor'],
})
