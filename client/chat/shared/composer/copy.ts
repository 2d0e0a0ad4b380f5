import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Other ways to send': ['راه‌های دیگر ارسال', 'Diğer gönderme yolları'],
  'New task from this': ['تسک جدید از این', 'Bundan yeni görev'],
  'Send without sound': ['ارسال بی‌صدا', 'Sessizce gönder'],
  'Record voice note': ['ضبط ویس', 'Sesli mesaj kaydet'],
  'Send later': ['ارسال در زمانی دیگر', 'Daha sonra gönder'],

  'A message can have up to 20,000 characters.': [
    'یک پیام می‌تواند تا ۲۰٬۰۰۰ نویسه باشد.',
    'Bir mesaj en çok 20.000 karakter olabilir.',
  ],

  // What can be mentioned
  Mentions: ['نام بردن', 'Bahsetmeler'],
  'Everyone in this conversation': ['همهٔ افراد این گفتگو', 'Bu sohbetteki herkes'],
  'Ririda work assistant': ['دستیار کاری ریریدا', 'Ririda iş asistanı'],
  'Not in this conversation': ['در این گفتگو نیست', 'Bu sohbette değil'],
  'All task assignees': ['همهٔ مسئولان تسک', 'Göreve atananların tümü'],
  '1 member': ['۱ عضو', '1 üye'],
  '{0} members': ['{0} عضو', '{0} üye'],
  'Direct message': ['پیام مستقیم', 'Doğrudan mesaj'],
  Document: ['سند', 'Belge'],
  Whiteboard: ['تخته سفید', 'Beyaz tahta'],

  // Emojis
  'All emojis': ['همهٔ ایموجی‌ها', 'Tüm emojiler'],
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
})
