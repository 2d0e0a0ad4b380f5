import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Review each original Lead before enrolling. Conversion, disqualification and pause stop the remaining steps.': [
    'پیش از ورود به زنجیره، هر سرنخ اصلی را بازبینی کنید. تبدیل، رد شدن و مکث گام‌های باقی‌مانده را متوقف می‌کند.',
    'Diziye eklemeden önce her asıl adayı inceleyin. Dönüştürme, eleme ve duraklatma kalan adımları durdurur.',
  ],
  'New sequence': ['زنجیرهٔ تازه', 'Yeni dizi'],
  'No sequences yet': ['هنوز زنجیره‌ای نیست', 'Henüz dizi yok'],
  'A sequence makes the tasks with which a lead is followed up, one after the other.': [
    'زنجیره تسک‌های پیگیری یک سرنخ را یکی پس از دیگری می‌سازد.',
    'Dizi, bir adayı takip eden görevleri sırayla oluşturur.',
  ],
  'Original Lead': ['سرنخ اصلی', 'Asıl aday'],
  'Search original Leads': ['جست‌وجوی سرنخ‌های اصلی', 'Asıl adayları ara'],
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
