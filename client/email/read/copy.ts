import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText, textIn } = defineCopy({
  'No subject': ['بدون موضوع', 'Konu yok'],
  'This message was retained for review and has no available preview.': [
    'این پیام برای بررسی نگه داشته شده و پیش‌نمایشی ندارد.',
    'Bu mesaj inceleme için tutuldu; önizlemesi yok.',
  ],
  From: ['از', 'Kimden'],
  To: ['به', 'Kime'],
  'To {0}': ['به {0}', 'Kime: {0}'],
  Cc: ['رونوشت', 'Bilgi'],
  'Reply to': ['پاسخ به', 'Yanıt adresi'],
  'Delivery status report': ['گزارش وضعیت تحویل', 'Teslim durumu raporu'],
  'Automatic or mailing-list message': ['پیام خودکار یا فهرست پستی', 'Otomatik mesaj veya posta listesi'],
  'This message or its attachments need review.': [
    'این پیام یا پیوست‌های آن نیاز به بررسی دارد.',
    'Bu mesajın ya da eklerinin incelenmesi gerekiyor.',
  ],
  Attachments: ['پیوست‌ها', 'Ekler'],
  'Active file format blocked': ['قالب فایل فعال مسدود شد', 'Etkin dosya biçimi engellendi'],
  'Preview attachment': ['پیش‌نمایش پیوست', 'Eki önizle'],
  'Download attachment': ['دریافت پیوست', 'Eki indir'],
  'Attachment preview': ['پیش‌نمایش پیوست', 'Ek önizlemesi'],
  'Preparing preview…': ['در حال آماده‌سازی پیش‌نمایش…', 'Önizleme hazırlanıyor…'],
  'Show plain text': ['نمایش متن ساده', 'Düz metni göster'],
  'Show formatted message': ['نمایش پیام قالب‌دار', 'Biçimli mesajı göster'],
  'Loading external images can tell the sender you viewed this message.': [
    'بارگذاری تصویرهای بیرونی می‌تواند به فرستنده نشان دهد که این پیام را دیده‌اید.',
    'Dış görselleri yüklemek, gönderene bu mesajı görüntülediğinizi bildirebilir.',
  ],
  'Load external images for this message': ['بارگذاری تصویرهای بیرونی این پیام', 'Bu mesajın dış görsellerini yükle'],
  'Hide external images': ['پنهان کردن تصویرهای بیرونی', 'Dış görselleri gizle'],
  'Loading images…': ['در حال بارگذاری تصویرها…', 'Görseller yükleniyor…'],
  'External image preview is unavailable.': [
    'پیش‌نمایش تصویرهای بیرونی در دسترس نیست.',
    'Dış görsel önizlemesi kullanılamıyor.',
  ],
  'This message has no text preview.': ['این پیام پیش‌نمایش متنی ندارد.', 'Bu mesajın metin önizlemesi yok.'],
  'This image exceeds the preview limits or cannot be safely decoded. Download the original attachment.': [
    'این تصویر از محدودیت‌های پیش‌نمایش بزرگ‌تر است یا نمی‌توان آن را امن باز کرد. پیوست اصلی را دریافت کنید.',
    'Bu görsel önizleme sınırlarını aşıyor ya da güvenle açılamıyor. Özgün eki indirin.',
  ],
  'This original attachment changed or cannot be previewed. Review the message again.': [
    'این پیوست اصلی تغییر کرده یا پیش‌نمایش ندارد. پیام را دوباره بررسی کنید.',
    'Bu özgün ek değişti ya da önizlenemiyor. Mesajı yeniden inceleyin.',
  ],
  'This text is too long for an email.': [
    'این متن برای یک ایمیل بیش از حد بلند است.',
    'Bu metin bir e-posta için çok uzun.',
  ],
})
