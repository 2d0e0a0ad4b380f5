import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'The chat is closed at the moment.': ['گفتگو اکنون بسته است.', 'Sohbet şu an kapalı.'],
  'Too many chats were begun here. Please try again later.': [
    'گفتگوهای زیادی از اینجا آغاز شده است. لطفاً بعداً دوباره تلاش کنید.',
    'Buradan çok fazla sohbet başlatıldı. Lütfen daha sonra yeniden deneyin.',
  ],
  'Please wait a moment before you write again.': [
    'لطفاً پیش از پیام بعدی کمی صبر کنید.',
    'Yeniden yazmadan önce lütfen biraz bekleyin.',
  ],
  'A file has not arrived. Please attach it again.': [
    'یکی از فایل‌ها نرسیده است. لطفاً دوباره پیوست کنید.',
    'Bir dosya ulaşmadı. Lütfen yeniden ekleyin.',
  ],
})
