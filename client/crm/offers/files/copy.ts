import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Approved resources': ['فایل‌ها', 'Onaylı dosyalar'],
  'Download approved resource': ['دانلود فایل', 'Onaylı dosyayı indir'],

  'Approved customer resources': ['فایل‌های مشتری', 'Müşteriye onaylı dosyalar'],
  'Choose a file from an existing linked task. Review its audience, outward filename and original version before sharing.':
    [
      'فایلی از یک تسک متصل انتخاب کنید. پیش از اشتراک، ببینید چه کسی و با چه نامی آن را می‌بیند.',
      'Bağlı bir görevden dosya seçin. Paylaşmadan önce alıcısını, dışa görünen adını ve asıl sürümünü inceleyin.',
    ],
  'Review file and audience': ['بررسی فایل و گیرنده', 'Dosyayı ve alıcıyı incele'],
  'Case audience': ['گیرنده', 'Talebin alıcısı'],
  'Choose audience': ['انتخاب گیرنده', 'Alıcı seçin'],
  'Original task file': ['فایل تسک', 'Görevdeki asıl dosya'],
  'Choose file': ['انتخاب فایل', 'Dosya seç'],
  'Customer-facing filename': ['نام فایل برای مشتری', 'Müşterinin göreceği dosya adı'],
  'Review original file': ['بررسی فایل', 'Asıl dosyayı incele'],
  'I reviewed the original file contents, audience and outward filename.': [
    'محتوای فایل، گیرنده و نام فایل را بررسی کردم.',
    'Asıl dosyanın içeriğini, alıcısını ve dışa görünen adını inceledim.',
  ],
  'Share approved resource': ['اشتراک فایل', 'Onaylı dosyayı paylaş'],
  'First connect a task with files to this ticket.': [
    'ابتدا تسکی را که فایل دارد به این درخواست وصل کنید.',
    'Önce bu talebe dosya içeren bir görev bağlayın.',
  ],
  'Sharing revoked': ['اشتراک لغو شد', 'Paylaşım iptal edildi'],
  'Reviewed sharing': ['به اشتراک گذاشته شده', 'İncelenmiş paylaşım'],
  'Revoke resource': ['لغو اشتراک', 'Dosyayı geri al'],
})
