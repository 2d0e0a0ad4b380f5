import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText, textIn } = defineCopy({
  'Voice call': ['تماس صوتی', 'Sesli arama'],
  'Video call': ['تماس تصویری', 'Görüntülü arama'],

  // It rings
  'Incoming voice call': ['تماس صوتی ورودی', 'Gelen sesli arama'],
  'Incoming video call': ['تماس تصویری ورودی', 'Gelen görüntülü arama'],
  Answer: ['پاسخ دادن', 'Yanıtla', 'a call'],
  'Answer with video': ['پاسخ با تصویر', 'Görüntülü yanıtla'],
  'Answer with voice': ['پاسخ با صدا', 'Sesli yanıtla'],
  Decline: ['رد تماس', 'Reddet', 'a call'],
  'Auto-decline in {0} seconds': ['رد خودکار تا {0} ثانیه', '{0} saniye içinde otomatik reddedilir'],
  'Calling…': ['در حال تماس…', 'Aranıyor…'],
  'Connecting…': ['در حال اتصال…', 'Bağlanıyor…'],
  'Hang up': ['پایان تماس', 'Aramayı bitir'],

  // In the call
  Call: ['تماس', 'Arama'],
  'Turn microphone on': ['روشن کردن میکروفون', 'Mikrofonu aç'],
  'Turn microphone off': ['خاموش کردن میکروفون', 'Mikrofonu kapat'],
  'Turn camera on': ['روشن کردن دوربین', 'Kamerayı aç'],
  'Turn camera off': ['خاموش کردن دوربین', 'Kamerayı kapat'],
  'Share screen': ['اشتراک‌گذاری صفحه', 'Ekranı paylaş'],
  'Stop sharing': ['پایان اشتراک‌گذاری', 'Paylaşımı durdur'],
  'Raise hand': ['بالا بردن دست', 'El kaldır'],
  'Lower hand': ['پایین آوردن دست', 'Eli indir'],
  'Minimize call': ['کوچک کردن تماس', 'Aramayı küçült'],
  'Back to the call': ['بازگشت به تماس', 'Aramaya dön'],
  You: ['شما', 'Siz'],
  'Reconnecting…': ['در حال اتصال دوباره…', 'Yeniden bağlanıyor…'],
  '{0} shares their screen': ['{0} صفحه‌اش را نشان می‌دهد', '{0} ekranını paylaşıyor'],
  'Microphone is off': ['میکروفون خاموش است', 'Mikrofon kapalı'],
  'Hand is raised': ['دست بالا است', 'El kaldırıldı'],
  'This call is active in another tab or device.': [
    'این تماس در برگه یا دستگاه دیگری باز است.',
    'Bu arama başka bir sekmede veya cihazda açık.',
  ],

  // What goes wrong
  'The call could not be started': ['تماس آغاز نشد', 'Arama başlatılamadı'],
  'This call is no longer available': ['این تماس دیگر در دسترس نیست', 'Bu arama artık kullanılamıyor'],
  'The call was not declined': ['تماس رد نشد', 'Arama reddedilemedi'],
  'Call access ended.': ['دسترسی به تماس پایان یافت.', 'Arama erişimi sona erdi.'],
  '{0} declined the call': ['{0} تماس را رد کرد', '{0} aramayı reddetti'],
  '{0} does not answer': ['{0} پاسخ نمی‌دهد', '{0} yanıt vermiyor'],
  'Could not use the selected microphone.': ['میکروفون انتخاب‌شده کار نمی‌کند.', 'Seçilen mikrofon kullanılamadı.'],
  'Could not use the selected camera.': ['دوربین انتخاب‌شده کار نمی‌کند.', 'Seçilen kamera kullanılamadı.'],
  'The screen is not shared': ['صفحه به اشتراک گذاشته نشد', 'Ekran paylaşılmadı'],
  'Allow it in the settings of your browser.': [
    'در تنظیمات مرورگر خود اجازه دهید.',
    'Tarayıcınızın ayarlarından izin verin.',
  ],
})
