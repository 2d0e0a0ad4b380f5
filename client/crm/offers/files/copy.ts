import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Approved resources': ['فایل‌ها', 'Size gönderilen dosyalar'],
  'Download approved resource': ['دانلود فایل', 'İndir'],

  'Approved customer resources': ['فایل‌های مشتری', 'Müşteriyle paylaşılan dosyalar'],
  'Choose a file from an existing linked task. Review its audience, outward filename and original version before sharing.':
    [
      'فایلی از یک تسک متصل انتخاب کنید. پیش از اشتراک، ببینید چه کسی و با چه نامی آن را می‌بیند.',
      'Bağlı bir görevden dosya seçin. Paylaşmadan önce kime gittiğine ve göreceği ada bakın.',
    ],
  'Review file and audience': ['بررسی فایل و گیرنده', 'Dosya paylaş'],
  'Case audience': ['گیرنده', 'Kiminle'],
  'Choose audience': ['انتخاب گیرنده', 'Kişi seçin'],
  'Original task file': ['فایل تسک', 'Dosya'],
  'Choose file': ['انتخاب فایل', 'Dosya seç'],
  'Customer-facing filename': ['نام فایل برای مشتری', 'Müşterinin göreceği dosya adı'],
  'Review original file': ['بررسی فایل', 'Dosyayı aç ve bak'],
  'I reviewed the original file contents, audience and outward filename.': [
    'محتوای فایل، گیرنده و نام فایل را بررسی کردم.',
    'Dosyayı, kime gittiğini ve adını kontrol ettim.',
  ],
  'Share approved resource': ['اشتراک فایل', 'Paylaş'],
  'First connect a task with files to this ticket.': [
    'ابتدا تسکی را که فایل دارد به این درخواست وصل کنید.',
    'Önce bu talebe dosya içeren bir görev bağlayın.',
  ],
  'Sharing revoked': ['اشتراک لغو شد', 'Paylaşım durduruldu'],
  'Reviewed sharing': ['به اشتراک گذاشته شده', 'Paylaşım'],
  'No longer in the task': ['دیگر در تسک نیست', 'Artık görevde değil'],
  'Revoke resource': ['لغو اشتراک', 'Paylaşmayı durdur'],
})
