import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  Send: ['ارسال', 'Gönder'],

  // What can be mentioned
  Mentions: ['نام بردن', 'Bahsetmeler'],
  'Everyone in this conversation': ['همهٔ افراد این گفتگو', 'Bu sohbetteki herkes'],
  'All task assignees': ['همهٔ مسئولان تسک', 'Tüm görev sorumluları'],
  '1 member': ['۱ عضو', '1 üye'],
  '{0} members': ['{0} عضو', '{0} üye'],
  Space: ['فضا', 'Alan'],
  Channel: ['کانال', 'Kanal'],

  // Mentions in a text
  Task: ['تسک', 'Görev'],
  Document: ['سند', 'Belge'],
  Team: ['تیم', 'Ekip'],
  Whiteboard: ['تخته سفید', 'Beyaz tahta'],
  'Everyone in this channel': ['همهٔ افراد این کانال', 'Bu kanaldaki herkes'],
  '{0} profile': ['پروفایل {0}', '{0} profili'],
  Online: ['آنلاین', 'Çevrimiçi'],
  Offline: ['آفلاین', 'Çevrimdışı'],
  'Last seen {0}': ['آخرین بازدید {0}', 'Son görülme: {0}'],
  Message: ['گفتگو', 'Mesaj', 'to write to somebody'],
  'Could not open the conversation. Try again.': [
    'گفتگو باز نشد. دوباره تلاش کنید.',
    'Sohbet açılamadı. Tekrar deneyin.',
  ],

  // Emojis
  Emoji: ['ایموجی', 'Emoji'],
  'Search emoji': ['جستجوی ایموجی', 'Emoji ara'],
  'Emoji categories': ['دسته‌های ایموجی', 'Emoji kategorileri'],
  'Skin tone': ['رنگ پوست', 'Ten rengi'],
  'No emoji has this name': ['ایموجی‌ای با این نام نیست', 'Bu adda bir emoji yok'],
  'Recently Used': ['اخیراً استفاده‌شده', 'Son Kullanılanlar'],
  'Smileys & People': ['شکلک‌ها و افراد', 'Yüzler ve İnsanlar'],
  'Animals & Nature': ['حیوانات و طبیعت', 'Hayvanlar ve Doğa'],
  'Food & Drink': ['خوراکی و نوشیدنی', 'Yiyecek ve İçecek'],
  Activities: ['فعالیت‌ها', 'Etkinlikler'],
  'Travel & Places': ['سفر و مکان‌ها', 'Seyahat ve Yerler'],
  Objects: ['اشیا', 'Nesneler'],
  'Hearts & Symbols': ['قلب‌ها و نمادها', 'Kalpler ve Semboller'],
  Flags: ['پرچم‌ها', 'Bayraklar'],

  // On a phone
  'Message actions': ['کارهای پیام', 'Mesaj işlemleri'],

  // Reactions
  React: ['واکنش', 'Tepki ver'],
  'All emojis': ['همهٔ ایموجی‌ها', 'Tüm emojiler'],
  'Reaction was not saved': ['واکنش ذخیره نشد', 'Tepki kaydedilmedi'],
  'Reaction details': ['جزئیات واکنش‌ها', 'Tepki ayrıntıları'],
  All: ['همه', 'Tümü'],
  'Click outside to close': ['برای بستن بیرون کلیک کنید', 'Kapatmak için dışarıya tıklayın'],
  'Right-click to keep open': ['برای باز ماندن راست‌کلیک کنید', 'Açık tutmak için sağ tıklayın'],
})
