import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  // Mentions in a text
  Document: ['سند', 'Belge'],
  Whiteboard: ['تخته سفید', 'Beyaz tahta'],
  'All task assignees': ['همهٔ مسئولان تسک', 'Göreve atananların tümü'],
  'Ririda work assistant': ['دستیار کاری ریریدا', 'Ririda iş asistanı'],
  'Everyone in this channel': ['همهٔ افراد این کانال', 'Bu kanaldaki herkes'],
  '{0} profile': ['پروفایل {0}', '{0} profili'],
  'In this call': ['در تماس', 'Bu aramada'],
  Offline: ['آفلاین', 'Çevrimdışı'],
  'On leave until {0}': ['در مرخصی تا {0}', '{0} tarihine kadar izinde'],
  Busy: ['مشغول', 'Meşgul'],
  Away: ['دور از میز', 'Uzakta'],
  'Last seen {0}': ['آخرین بازدید {0}', 'Son görülme: {0}'],
  Message: ['گفتگو', 'Mesaj', 'to write to somebody'],
  'Could not open the conversation. Try again.': [
    'گفتگو باز نشد. دوباره تلاش کنید.',
    'Sohbet açılamadı. Tekrar deneyin.',
  ],

  // What it belongs to
  'Replying to': ['پاسخ به', 'Yanıtlanan:'],
  'Shared message': ['پیام مشترک', 'Paylaşılan mesaj'],
  'Shared reply': ['پاسخ مشترک', 'Paylaşılan yanıt'],
  'Shared reply to': ['پاسخ مشترک به', 'Paylaşılan yanıt; yanıtlanan:'],
  'Original message unavailable': ['پیام اصلی در دسترس نیست', 'Mesaj artık yok'],
  'Reveal spoiler': ['نمایش متن پنهان', 'Gizli metni göster'],
  Photo: ['عکس', 'Fotoğraf'],
  Video: ['ویدیو', 'Video'],
  'Voice message': ['پیام صوتی', 'Sesli mesaj'],
  Audio: ['صدا', 'Ses'],

  // On a phone
  'Message actions': ['کارهای پیام', 'Mesaj işlemleri'],

  // Reactions
  React: ['واکنش', 'Tepki ver'],
  'All emojis': ['همهٔ ایموجی‌ها', 'Tüm emojiler'],
  'Reaction was not saved': ['واکنش ذخیره نشد', 'Tepki kaydedilmedi'],
  'Reaction details': ['جزئیات واکنش‌ها', 'Tepki ayrıntıları'],
  'Click outside to close': ['برای بستن بیرون کلیک کنید', 'Kapatmak için dışarıya tıklayın'],
  'Right-click to keep open': ['برای باز ماندن راست‌کلیک کنید', 'Açık tutmak için sağ tıklayın'],
})
