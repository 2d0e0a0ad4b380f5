import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'Nothing that was said here has been written down.': [
    'چیزی از حرف‌های اینجا نوشته نشده است.',
    'Burada söylenenlerden hiçbir şey yazıya dökülmedi.',
  ],
  'The report can be written when the call has ended.': [
    'گزارش را می‌توان پس از پایان تماس نوشت.',
    'Rapor, arama bittiğinde yazılabilir.',
  ],
  'The report could not be written.': ['گزارش نوشته نشد.', 'Rapor yazılamadı.'],
  'There is a newer report by now.': ['اکنون گزارش تازه‌تری هست.', 'Artık daha yeni bir rapor var.'],
  'Choose an action item, or write a message.': [
    'یک اقدام را انتخاب کنید یا پیامی بنویسید.',
    'Bir yapılacak seçin veya bir mesaj yazın.',
  ],
  'Your meeting summary is ready': ['خلاصهٔ جلسهٔ شما آماده است', 'Toplantı özetiniz hazır'],
  'Your meeting summary could not be written': ['خلاصهٔ جلسهٔ شما نوشته نشد', 'Toplantı özetiniz yazılamadı'],
  'Relevant to you': ['مرتبط با شما', 'Sizinle ilgili'],
  'Key points': ['نکته‌های کلیدی', 'Önemli noktalar'],
  Decisions: ['تصمیم‌ها', 'Kararlar'],
  'Action items': ['اقدام‌ها', 'Yapılacaklar'],
  'Nobody has taken on anything so far.': ['هنوز کسی کاری بر عهده نگرفته است.', 'Henüz kimse bir iş üstlenmedi.'],
})
