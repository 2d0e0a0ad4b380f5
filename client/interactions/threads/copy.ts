import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Everybody who takes part reads the shared channel. Direct messages are between two people.': [
    'همهٔ شرکت‌کنندگان کانال مشترک را می‌خوانند. پیام‌های مستقیم میان دو نفر است.',
    'Katılan herkes ortak kanalı okur. Doğrudan mesajlar iki kişi arasındadır.',
  ],
  'Shared channel': ['کانال مشترک', 'Ortak kanal'],
  '{0} unread': ['{0} خوانده‌نشده', '{0} okunmamış'],
  'No messages yet': ['هنوز پیامی نیست', 'Henüz mesaj yok'],
  'People of {0}': ['افراد {0}', '{0} kişileri'],
  'Direct messages between the people of both workspaces': [
    'پیام‌های مستقیم میان افراد دو ورکاسپیس',
    'İki çalışma alanının kişileri arasında doğrudan mesajlar',
  ],
  'When this is off, people ask before they write to somebody of the other workspace.': [
    'وقتی خاموش باشد، افراد پیش از نوشتن به کسی از ورکاسپیس دیگر اجازه می‌خواهند.',
    'Kapalıyken kişiler diğer çalışma alanından birine yazmadan önce izin ister.',
  ],
  'Direct-message setting was not saved': ['تنظیم پیام مستقیم ذخیره نشد', 'Doğrudan mesaj ayarı kaydedilmedi'],
  'The conversation was not opened': ['گفتگو باز نشد', 'Sohbet açılmadı'],
  'Nobody to write to yet': ['هنوز کسی برای نوشتن نیست', 'Henüz yazılacak kimse yok'],
})
