import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Approved resources': ['فایل‌های تأییدشده', 'Onaylı dosyalar'],
  'Download approved resource': ['بارگیری فایل تأییدشده', 'Onaylı dosyayı indir'],

  'Approved customer resources': ['فایل‌های تأییدشده برای مشتری', 'Müşteriye onaylı dosyalar'],
  'Choose a file from an existing linked task. Review its audience, outward filename and original version before sharing.':
    [
      'فایلی از یک تسک متصل انتخاب کنید. پیش از اشتراک، مخاطب، نام بیرونی و نسخهٔ اصلی آن را بازبینی کنید.',
      'Bağlı bir görevden dosya seçin. Paylaşmadan önce alıcısını, dışa görünen adını ve asıl sürümünü inceleyin.',
    ],
  'Review file and audience': ['بازبینی فایل و مخاطب', 'Dosyayı ve alıcıyı incele'],
  'Case audience': ['مخاطب درخواست', 'Talebin alıcısı'],
  'Choose audience': ['انتخاب مخاطب', 'Alıcı seçin'],
  'Original task file': ['فایل اصلی تسک', 'Görevdeki asıl dosya'],
  'Choose file': ['انتخاب فایل', 'Dosya seç'],
  'Customer-facing filename': ['نام فایل برای مشتری', 'Müşterinin göreceği dosya adı'],
  'Review original file': ['بازبینی فایل اصلی', 'Asıl dosyayı incele'],
  'I reviewed the original file contents, audience and outward filename.': [
    'محتوای فایل اصلی، مخاطب و نام بیرونی آن را بازبینی کردم.',
    'Asıl dosyanın içeriğini, alıcısını ve dışa görünen adını inceledim.',
  ],
  'Share approved resource': ['اشتراک فایل تأییدشده', 'Onaylı dosyayı paylaş'],
  'First connect a task with files to this ticket.': [
    'ابتدا تسکی دارای فایل را به این درخواست وصل کنید.',
    'Önce bu talebe dosya içeren bir görev bağlayın.',
  ],
  'Sharing revoked': ['اشتراک لغو شد', 'Paylaşım iptal edildi'],
  'Reviewed sharing': ['اشتراک بازبینی‌شده', 'İncelenmiş paylaşım'],
  'Revoke resource': ['لغو فایل', 'Dosyayı geri al'],
})
