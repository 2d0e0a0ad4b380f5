import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'This person may not open the place where you talk. Let them in there first.': [
    'این فرد اجازهٔ باز کردن جایی را که در آن گفتگو می‌کنید ندارد. نخست او را به آنجا راه دهید.',
    'Bu kişi konuştuğunuz yeri açamaz. Önce onu oraya alın.',
  ],
  'This call has ended.': ['این تماس پایان یافته است.', 'Bu arama sona erdi.'],
  'You missed a call from {0}': ['تماس {0} را از دست دادید', '{0} aradı, yanıtlamadınız'],
  'Voice call': ['تماس صوتی', 'Sesli arama'],
  'Video call': ['تماس تصویری', 'Görüntülü arama'],
  'You can call each other once both of you have agreed to talk.': [
    'وقتی هر دو با گفتگو موافقت کنید، می‌توانید با هم تماس بگیرید.',
    'İkiniz de konuşmayı kabul edince birbirinizi arayabilirsiniz.',
  ],
  'Join the call first.': ['نخست به تماس بپیوندید.', 'Önce aramaya katılın.'],
  'The organizer has turned the chat of this meeting off.': [
    'برگزارکننده گفتگوی این جلسه را خاموش کرده است.',
    'Düzenleyen kişi bu toplantının sohbetini kapattı.',
  ],
  'Call {0}': ['تماس با {0}', '{0} kişisini ara'],
  'Call {0} with video': ['تماس تصویری با {0}', '{0} kişisini görüntülü ara'],
  '{0} is calling': ['{0} تماس می‌گیرد', '{0} arıyor'],
  'Name somebody else.': ['کس دیگری را نام ببرید.', 'Başka birini belirtin.'],
})
