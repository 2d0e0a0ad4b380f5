import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Review each original Lead before enrolling. Replies, conversion, disqualification, pause and changed consent stop the remaining steps.':
    [
      'پیش از ورود به زنجیره، هر سرنخ اصلی را بازبینی کنید. پاسخ مشتری، تبدیل، رد شدن، مکث و تغییر رضایت گام‌های باقی‌مانده را متوقف می‌کند.',
      'Diziye eklemeden önce her asıl adayı inceleyin. Yanıt, dönüştürme, eleme, duraklatma ve değişen onay kalan adımları durdurur.',
    ],
  'New sequence': ['زنجیرهٔ جدید', 'Yeni dizi'],
  'No sequences yet': ['هنوز زنجیره‌ای نیست', 'Henüz dizi yok'],
  'A sequence follows up a lead step by step, with tasks, emails and text messages.': [
    'زنجیره یک سرنخ را گام‌به‌گام با تسک، ایمیل و پیامک پیگیری می‌کند.',
    'Dizi, bir adayı görevler, e-postalar ve SMS’lerle adım adım takip eder.',
  ],
  'Original Lead': ['سرنخ اصلی', 'Asıl aday'],
  'Search original Leads': ['جستجوی سرنخ‌های اصلی', 'Asıl adayları ara'],
  'Choose a Lead': ['انتخاب سرنخ', 'Aday seçin'],
  Sequences: ['زنجیره‌ها', 'Diziler'],
  Sequence: ['زنجیره', 'Dizi'],
  'Choose a sequence': ['انتخاب زنجیره', 'Dizi seçin'],
  Enrol: ['ورود به زنجیره', 'Diziye ekle'],
  'Enrol this lead': ['ورود این سرنخ به زنجیره', 'Bu adayı diziye ekle'],
  'In no sequence yet.': ['هنوز در زنجیره‌ای نیست.', 'Henüz bir dizide değil.'],
  'There is no sequence that you can use.': [
    'زنجیره‌ای نیست که بتوانید به کار ببرید.',
    'Kullanabileceğiniz bir dizi yok.',
  ],
})
