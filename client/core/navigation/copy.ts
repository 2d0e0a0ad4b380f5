import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { textIn } = defineCopy({
  // One of the reasons that the sign-in page shows: see `signOnReasons`. The build wants the words themselves.
  'Sign-in transfer did not complete. Please sign in again.': [
    'انتقال ورود کامل نشد. دوباره وارد شوید.',
    'Oturum aktarımı tamamlanmadı. Lütfen yeniden oturum açın.',
  ],
  'Chat channel': ['کانال گفتگو', 'Sohbet kanalı'],
  Doc: ['سند', 'Belge'],
  Docs: ['اسناد', 'Belgeler'],
  'List view': ['نمای لیست', 'Liste görünümü'],
  'Workspace space': ['فضای ورکاسپیس', 'Çalışma alanındaki alan'],
})
