import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'The calendar does not take this name and password.': [
    'تقویم این نام و رمز عبور را نمی‌پذیرد.',
    'Takvim bu adı ve şifreyi kabul etmiyor.',
  ],
  'The calendar does not answer. Please try again later.': [
    'تقویم پاسخ نمی‌دهد. لطفاً بعداً دوباره امتحان کنید.',
    'Takvim yanıt vermiyor. Lütfen daha sonra yeniden deneyin.',
  ],
  'Apple ID and an app-specific password are required': [
    'Apple ID و رمز مخصوص برنامه لازم است',
    'Apple Kimliği ve uygulamaya özel parola gereklidir',
  ],
  'This calendar is connected already.': ['این تقویم از پیش متصل است.', 'Bu takvim zaten bağlı.'],
  'You can connect up to {0} accounts.': [
    'حداکثر {0} حساب را می‌توانید متصل کنید.',
    'En çok {0} hesap bağlayabilirsiniz.',
  ],
  'An administrator has to set this calendar up first.': [
    'نخست باید مدیر این تقویم را راه‌اندازی کند.',
    'Önce bir yöneticinin bu takvimi kurması gerekiyor.',
  ],
  'Your calendar can hold up to {0} events from files.': [
    'تقویم شما حداکثر {0} رویداد از پرونده‌ها را در خود جا می‌دهد.',
    'Takviminiz dosyalardan en çok {0} etkinlik alabilir.',
  ],
  'There are no events in this file.': ['در این پرونده رویدادی نیست.', 'Bu dosyada etkinlik yok.'],
  'A calendar does not let us in any more': [
    'یک تقویم دیگر اجازهٔ ورود نمی‌دهد',
    'Bir takvim artık girişe izin vermiyor',
  ],
})
