import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText, textIn } = defineCopy({
  Send: ['ارسال', 'Gönder'],

  // What can be mentioned
  Mentions: ['نام بردن', 'Bahsetmeler'],
  'Everyone in this conversation': ['همهٔ افراد این گفتگو', 'Bu sohbetteki herkes'],
  'All task assignees': ['همهٔ مسئولان وظیفه', 'Tüm görev sorumluları'],
  '1 member': ['۱ عضو', '1 üye'],
  '{0} members': ['{0} عضو', '{0} üye'],
  Space: ['فضا', 'Alan'],
  Channel: ['کانال', 'Kanal'],
})
