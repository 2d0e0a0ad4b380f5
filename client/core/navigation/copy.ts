import { defineCopy } from '#client/core/text/defineCopy.ts'
import { signOnReasons } from '#common/account/copy.ts'

export const { textIn } = defineCopy({
  'Sign-in transfer did not complete. Please sign in again.':
    signOnReasons['Sign-in transfer did not complete. Please sign in again.'],
  Chat: ['گفتگو', 'Sohbet'],
  'Chat channel': ['کانال گفتگو', 'Sohbet kanalı'],
  Doc: ['سند', 'Belge'],
  Docs: ['اسناد', 'Belgeler'],
  List: ['لیست', 'Liste'],
  'List view': ['نمای لیست', 'Liste görünümü'],
  Space: ['فضا', 'Alan'],
  Task: ['تسک', 'Görev'],
  Tasks: ['تسک‌ها', 'Görevler'],
  'Workspace space': ['فضای ورکاسپیس', 'Çalışma alanındaki alan'],
})
