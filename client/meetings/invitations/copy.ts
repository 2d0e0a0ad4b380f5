import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Meeting invitation': ['دعوت جلسه', 'Toplantı daveti'],
  'Invitation expired': ['دعوت منقضی شده', 'Davetin süresi doldu'],
  'Awaiting your response': ['منتظر پاسخ شما', 'Yanıtınız bekleniyor'],
  Decline: ['نپذیرفتن', 'Reddet'],
  Join: ['پیوستن', 'Katıl'],
  'From {0}': ['از {0}', '{0} gönderdi', 'a person'],
})
