import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText, textIn } = defineCopy({
  // Names of conversations
  General: ['عمومی', 'Genel'],
  'Saved Messages': ['پیام‌های ذخیره‌شده', 'Kaydedilen Mesajlar'],
  Channel: ['کانال', 'Kanal'],

  // A conversation
  Chat: ['گفتگو', 'Sohbet'],
  Conversations: ['گفتگوها', 'Sohbetler'],
  Messages: ['پیام‌ها', 'Mesajlar'],
  Today: ['امروز', 'Bugün'],
  Yesterday: ['دیروز', 'Dün'],
  New: ['پیام‌های تازه', 'Yeni'],
  You: ['شما', 'Siz'],
  Online: ['آنلاین', 'Çevrimiçi'],
  Offline: ['آفلاین', 'Çevrimdışı'],
  '{0} members': ['{0} عضو', '{0} üye'],
  'Message {0}': ['پیام به {0}', '{0} için mesaj yazın'],
  'Write a reply': ['پاسخ خود را بنویسید', 'Yanıt yazın'],
  Send: ['ارسال', 'Gönder'],
  Replies: ['پاسخ‌ها', 'Yanıtlar'],
  'In {0}': ['در {0}', '{0} içinde'],
  '1 reply': ['۱ پاسخ', '1 yanıt'],
  '{0} replies': ['{0} پاسخ', '{0} yanıt'],
  'Reply in thread': ['پاسخ در رشته', 'Konu içinde yanıtla'],
  'Newest messages': ['تازه‌ترین پیام‌ها', 'En yeni mesajlar'],
  edited: ['ویرایش شده', 'düzenlendi'],
  'Sending…': ['در حال ارسال…', 'Gönderiliyor…'],
  'Waits for the connection': ['در انتظار اتصال', 'Bağlantı bekleniyor'],
  'Not sent': ['ارسال نشد', 'Gönderilmedi'],
  'No permission to send': ['اجازهٔ ارسال ندارید', 'Gönderme izniniz yok'],
  Discard: ['دور انداختن', 'At'],
  'Messages could not be loaded.': ['پیام‌ها بارگیری نشدند.', 'Mesajlar yüklenemedi.'],
  'Nothing has been written here yet': ['هنوز چیزی اینجا نوشته نشده است', 'Burada henüz bir şey yazılmadı'],
  'Say hello, or ask your first question.': ['سلام کنید، یا نخستین پرسش خود را بپرسید.', 'Merhaba deyin ya da ilk sorunuzu sorun.'],
  'This is for you alone. Keep here what you want to find again.': [
    'اینجا فقط برای شماست. آنچه را می‌خواهید دوباره پیدا کنید اینجا نگه دارید.',
    'Burası yalnızca sizin için. Yeniden bulmak istediklerinizi burada saklayın.',
  ],
  'This conversation is not available': ['این گفتگو در دسترس نیست', 'Bu sohbet kullanılamıyor'],
  'It was deleted, or you do not belong to it.': [
    'حذف شده است، یا شما عضو آن نیستید.',
    'Silinmiş ya da siz ona dahil değilsiniz.',
  ],
  'Your conversations could not be loaded.': ['گفتگوهای شما بارگیری نشدند.', 'Sohbetleriniz yüklenemedi.'],
})
