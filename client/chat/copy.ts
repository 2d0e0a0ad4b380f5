import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText, textIn } = defineCopy({
  // Names of conversations
  General: ['عمومی', 'Genel'],
  'Saved Messages': ['پیام‌های ذخیره‌شده', 'Kaydedilen Mesajlar'],
  Channel: ['کانال', 'Kanal'],

  // A conversation
  Details: ['جزئیات', 'Ayrıntılar'],
  Chat: ['گفتگو', 'Sohbet'],
  Conversations: ['گفتگوها', 'Sohbetler'],
  Messages: ['پیام‌ها', 'Mesajlar'],
  New: ['پیام‌های تازه', 'Yeni'],
  You: ['شما', 'Siz'],
  'One member': ['یک عضو', 'Bir üye'],
  '{0} members': ['{0} عضو', '{0} üye'],
  'Message {0}': ['پیام به {0}', '{0} için mesaj yazın'],
  'Write a reply': ['پاسخ خود را بنویسید', 'Yanıt yazın'],
  Replies: ['پاسخ‌ها', 'Yanıtlar'],
  'Open in conversation': ['باز کردن در گفتگو', 'Sohbette aç'],
  'In {0}': ['در {0}', '{0} içinde'],
  '{0} new': ['{0} تازه', '{0} yeni'],
  '1 reply': ['۱ پاسخ', '1 yanıt'],
  '{0} replies': ['{0} پاسخ', '{0} yanıt'],
  'New task from this': ['تسک تازه از این', 'Bundan yeni görev'],
  'Copy text': ['کپی متن', 'Metni kopyala'],
  'The text was not copied': ['متن کپی نشد', 'Metin kopyalanmadı'],
  Reply: ['پاسخ', 'Yanıtla', 'to answer'],
  'Select message': ['انتخاب پیام', 'Mesajı seç'],
  'Reply in thread': ['پاسخ در رشته', 'Konu içinde yanıtla'],
  'More actions': ['کارهای بیشتر', 'Diğer işlemler'],
  'Jump to latest message': ['رفتن به آخرین پیام', 'Son mesaja git'],
  'Jump to latest message ({0} unread)': ['رفتن به آخرین پیام ({0} خوانده‌نشده)', 'Son mesaja git ({0} okunmamış)'],
  edited: ['ویرایش شده', 'düzenlendi'],
  'Sending…': ['در حال ارسال…', 'Gönderiliyor…'],
  'Waits for the connection': ['در انتظار اتصال', 'Bağlantı bekleniyor'],
  'Messages could not be loaded.': ['پیام‌ها بارگیری نشدند.', 'Mesajlar yüklenemedi.'],
  'Nothing has been written here yet': ['هنوز چیزی اینجا نوشته نشده است', 'Burada henüz bir şey yazılmadı'],
  'Say hello, or ask your first question.': [
    'سلام کنید، یا نخستین پرسش خود را بپرسید.',
    'Merhaba deyin ya da ilk sorunuzu sorun.',
  ],
  'This is for you alone. Keep here what you want to find again.': [
    'اینجا فقط برای شماست. آنچه را می‌خواهید دوباره پیدا کنید اینجا نگه دارید.',
    'Burası yalnızca sizin için. Yeniden bulmak istediklerinizi burada saklayın.',
  ],
  'Choose a conversation': ['یک گفتگو را انتخاب کنید', 'Bir sohbet seçin'],
  'They stand beside this page. Or write to somebody, and a new one begins.': [
    'گفتگوها کنار این صفحه هستند. یا به کسی بنویسید تا گفتگوی تازه‌ای آغاز شود.',
    'Sohbetler bu sayfanın yanında duruyor. Ya da birine yazın, yenisi başlasın.',
  ],
  'This conversation is not available': ['این گفتگو در دسترس نیست', 'Bu sohbet kullanılamıyor'],
  'It was deleted, or you do not belong to it.': [
    'حذف شده است، یا شما عضو آن نیستید.',
    'Silinmiş ya da siz ona dahil değilsiniz.',
  ],
  'Your conversations could not be loaded.': ['گفتگوهای شما بارگیری نشدند.', 'Sohbetleriniz yüklenemedi.'],

  // What the others do meanwhile
  '{0} is typing': ['{0} در حال نوشتن است', '{0} yazıyor'],
  '{0} and {1} are typing': ['{0} و {1} در حال نوشتن هستند', '{0} ve {1} yazıyor'],
  '{0}, {1} and {2} others are typing': [
    '{0}، {1} و {2} نفر دیگر در حال نوشتن هستند',
    '{0}, {1} ve {2} kişi daha yazıyor',
  ],
  Delivered: ['رسیده', 'İletildi', 'the server has it'],
  Seen: ['دیده‌شده', 'Görüldü'],
  'Seen by everyone': ['همه دیده‌اند', 'Herkes gördü'],
  'Message info': ['اطلاعات پیام', 'Mesaj bilgisi'],

  'Go to oldest unread mention ({0})': [
    'رفتن به قدیمی‌ترین منشن خوانده‌نشده ({0})',
    'En eski okunmamış bahsetmeye git ({0})',
  ],

  // Polls
  'Create poll': ['ایجاد نظرسنجی', 'Anket oluştur'],
  'Poll closed': ['نظرسنجی بسته شد', 'Anket kapandı'],
  'Choose one · Public votes': ['یکی را انتخاب کنید · رأی‌های آشکار', 'Birini seçin · Açık oylar'],
  '1 vote': ['۱ رأی', '1 oy'],
  '{0} votes': ['{0} رأی', '{0} oy'],
  'Closes {0}': ['بسته می‌شود: {0}', 'Kapanış: {0}'],
  'Close poll': ['بستن نظرسنجی', 'Anketi kapat'],
  'Close voting?': ['رأی‌گیری بسته شود؟', 'Oylama kapatılsın mı?'],
  'Create task from result': ['ساخت تسک از نتیجه', 'Sonuçtan görev oluştur'],
  'Could not update poll. Refresh and retry.': [
    'نظرسنجی به‌روز نشد. صفحه را تازه کنید و دوباره تلاش کنید.',
    'Anket güncellenemedi. Yenileyip tekrar deneyin.',
  ],

  // Posts
  Update: ['به‌روزرسانی', 'Güncelleme', 'a post that says how something is going'],
  Announcement: ['اطلاعیه', 'Duyuru'],
  News: ['خبر', 'Haber'],

  // Links
  'Copy link': ['کپی پیوند', 'Bağlantıyı kopyala'],
  'Link copied': ['پیوند کپی شد', 'Bağlantı kopyalandı'],
  'Could not copy link': ['پیوند کپی نشد', 'Bağlantı kopyalanamadı'],

  // Looking for messages
  'Search messages': ['جستجوی پیام‌ها', 'Mesajlarda ara'],

  // What people do with a message
  Forward: ['هدایت', 'İlet'],
  Forwarded: ['هدایت‌شده', 'İletildi'],
  'Find a conversation or somebody': ['یافتن گفتگو یا شخص', 'Sohbet ya da kişi bulun'],
  'Nothing fits. Try another name.': ['چیزی پیدا نشد. نام دیگری را امتحان کنید.', 'Uyan yok. Başka bir ad deneyin.'],
  Select: ['انتخاب', 'Seç'],
  Translate: ['ترجمه', 'Çevir'],
  'Save for me': ['ذخیره برای من', 'Benim için kaydet'],
  'Saved to Saved Messages': ['در پیام‌های ذخیره‌شده ذخیره شد', 'Kaydedilen Mesajlar’a kaydedildi'],
  'The messages were not saved': ['پیام‌ها ذخیره نشدند', 'Mesajlar kaydedilmedi'],
  'Message unpinned.': ['سنجاق پیام برداشته شد.', 'Mesajın sabitlemesi kaldırıldı.'],
  'The message was not pinned': ['پیام سنجاق نشد', 'Mesaj sabitlenmedi'],
  'The message was not unpinned': ['سنجاق پیام برداشته نشد', 'Mesajın sabitlemesi kaldırılmadı'],
  Undo: ['واگرد', 'Geri al'],
  'Message was deleted': ['پیام حذف شده است', 'Mesaj silindi'],
  'Editing was closed, and you can send a new message.': [
    'ویرایش بسته شد و می‌توانید پیام تازه‌ای بفرستید.',
    'Düzenleme kapatıldı, yeni bir mesaj gönderebilirsiniz.',
  ],
  'Pinned messages': ['پیام‌های سنجاق‌شده', 'Sabitlenen mesajlar'],
  'Pinned by {0}': ['سنجاق‌شده به‌دست {0}', '{0} sabitledi'],

  'Original message unavailable': ['پیام اصلی در دسترس نیست', 'Özgün mesaj kullanılamıyor'],
  'Remind me': ['یادآوری کن', 'Bana hatırlat'],
  'Assign to': ['سپردن به', 'Şuna ata'],
  'Assigned to {0}': ['سپرده‌شده به {0}', '{0} kişisine atandı'],
  'Assigned messages': ['پیام‌های سپرده‌شده', 'Atanan mesajlar'],
  'Remove assignment': ['لغو سپردن', 'Atamayı kaldır'],
  'Mark resolved': ['علامت‌گذاری به‌عنوان حل‌شده', 'Çözüldü olarak işaretle'],
  'Message status was not updated': ['وضعیت پیام تغییر نکرد', 'Mesajın durumu güncellenmedi'],
  'Assignment was not removed': ['سپردن لغو نشد', 'Atama kaldırılmadı'],
  'Selected text': ['متن انتخاب‌شده', 'Seçilen metin'],
  'Full message': ['متن کامل پیام', 'Mesajın tamamı'],
  'From channel': ['از کانال', 'Kanal'],
  Sender: ['فرستنده', 'Gönderen'],
  'New task from chat': ['تسک جدید از چت', 'Sohbetten yeni görev'],
  'Could not create task. Try again.': ['تسک ساخته نشد. دوباره تلاش کنید.', 'Görev oluşturulamadı. Tekrar deneyin.'],

  // The list of conversations
  Draft: ['پیش‌نویس', 'Taslak'],
  'Draft: {0}': ['پیش‌نویس: {0}', 'Taslak: {0}'],
  'The conversation could not be opened': ['گفتگو باز نشد', 'Sohbet açılamadı'],
  Channels: ['کانال‌ها', 'Kanallar'],
  'Direct messages': ['پیام‌های مستقیم', 'Doğrudan mesajlar'],
  Archived: ['بایگانی‌شده', 'Arşivlenenler'],
  'Create channel': ['ایجاد کانال', 'Kanal oluştur'],
  'Start new direct message': ['شروع پیام جدید', 'Yeni doğrudan mesaj başlat'],
  'New message': ['پیام جدید', 'Yeni mesaj'],
  'Default General channel': ['کانال عمومی پیش‌فرض', 'Varsayılan Genel kanal'],
  'Team channel': ['کانال تیم', 'Ekip kanalı'],
  'Private channel': ['کانال خصوصی', 'Özel kanal'],
  Pinned: ['سنجاق‌شده', 'Sabitlendi', 'what has happened to it'],
  Muted: ['بی‌صدا', 'Sessize alındı'],
  'Unread replies ({0})': ['پاسخ‌های خوانده‌نشده ({0})', 'Okunmamış yanıtlar ({0})'],
  'Marked as unread': ['نشان‌شده به‌عنوان خوانده‌نشده', 'Okunmadı olarak işaretlendi'],
  '{0} unread notifications in {1}': ['{0} اعلان خوانده‌نشده در {1}', '{1} içinde {0} okunmamış bildirim'],
  '{0} notifications for {1}': ['{0} اعلان برای {1}', '{1} için {0} bildirim'],
  '{0} chats': ['{0} چت', '{0} sohbet'],
  'Add channel to this section': ['افزودن کانال به این بخش', 'Bu bölüme kanal ekle'],
  'No chats inside this section yet': ['هنوز چتی داخل این بخش نیست', 'Bu bölümde henüz sohbet yok'],

  // What people do with conversations
  Pin: ['سنجاق کردن', 'Sabitle'],
  Unpin: ['برداشتن سنجاق', 'Sabitlemeyi kaldır'],
  Favorite: ['محبوب', 'Favori'],
  'Saved Messages are unavailable': ['پیام‌های ذخیره‌شده در دسترس نیستند', 'Kaydedilen Mesajlar kullanılamıyor'],

  // Whether two people talk to each other
  'Messaging is blocked': ['ارسال پیام مسدود است', 'Mesajlaşma engellendi'],
  'Message request': ['درخواست گفتگو', 'Mesaj isteği'],
})
