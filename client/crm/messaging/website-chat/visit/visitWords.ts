import { createText } from '#common/core/text/createText.ts'

/** The page brings no other texts along than these. */
export const textIn = createText({
  'Write a message': ['پیام بنویسید', 'Mesaj yazın'],
  Send: ['ارسال', 'Gönder'],
  'Attach files': ['پیوست فایل', 'Dosya ekle'],
  'Remove {0}': ['برداشتن {0}', '{0} öğesini kaldır'],
  'Up to {0} files of {1} each': ['تا {0} فایل، هر کدام حداکثر {1}', 'En çok {0} dosya, her biri {1}’a kadar'],
  'Attach {0} files at most.': ['حداکثر {0} فایل پیوست کنید.', 'En çok {0} dosya ekleyin.'],
  '{0} is too large.': ['{0} بیش از اندازه بزرگ است.', '{0} çok büyük.'],
  'Sending…': ['در حال ارسال…', 'Gönderiliyor…'],
  'Try again': ['تلاش دوباره', 'Tekrar dene'],
  'Not sent. Please check your connection.': [
    'ارسال نشد. لطفاً اتصال خود را بررسی کنید.',
    'Gönderilemedi. Lütfen bağlantınızı kontrol edin.',
  ],
  'Older messages': ['پیام‌های قدیمی‌تر', 'Daha eski mesajlar'],
  Today: ['امروز', 'Bugün'],
  Yesterday: ['دیروز', 'Dün'],
  'This conversation has ended.': ['این گفتگو پایان یافته است.', 'Bu sohbet sona erdi.'],
  'Start a new one': ['شروع گفتگوی جدید', 'Yenisini başlat'],
  'The chat is closed at the moment.': ['گفتگو اکنون بسته است.', 'Sohbet şu an kapalı.'],
  'What you wrote stays here.': ['آنچه نوشته‌اید همین‌جا می‌ماند.', 'Yazdıklarınız burada kalır.'],
  'This chat opens on {0}.': ['این گفتگو در {0} باز می‌شود.', 'Bu sohbet {0} üzerinde açılır.'],
})
