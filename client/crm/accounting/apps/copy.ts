import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Sepidar, Rayvarz and other apps through native Accounting connections.': [
    'سپیدار، رایورز و نرم‌افزارهای دیگر را وصل کنید.',
    'Sepidar, Rayvarz ve diğer muhasebe programları.',
  ],
  'Live connection requires your company’s version, license, documentation and access. Mappings are read-only; rial and toman are not converted.':
    [
      'برای اتصال واقعی، نسخه، مجوز، مستندات و دسترسی نرم‌افزار شرکت شما لازم است. از آنجا فقط خوانده می‌شود و ریال و تومان به هم تبدیل نمی‌شوند.',
      'Bağlamak için programınızın sürümü, lisansı ve belgeleri gerekir. Programdan yalnızca okunur; riyal ve toman birbirine çevrilmez.',
    ],
  'Native Accounting connection settings': ['تنظیم اتصال‌های حسابداری', 'Muhasebe bağlantıları'],
  'First create a permitted authenticated bridge in Accounting connection settings.': [
    'نخست در «تنظیم اتصال‌ها» یک اتصال با روش «ارسال از خود نرم‌افزار» بسازید.',
    'Önce muhasebe bağlantılarında, programın kendisinin gönderdiği bir bağlantı oluşturun.',
  ],
  'Other accounting app': ['نرم‌افزار حسابداری دیگر', 'Başka bir program'],
  'Not yet qualified with a real company instance.': [
    'هنوز با شرکتی واقعی آزموده نشده است.',
    'Gerçek bir şirketle henüz denenmedi.',
  ],
  'The original connection changed; review this profile.': [
    'اتصال تغییر کرده است؛ این تنظیمات را بررسی کنید.',
    'Bağlantı değişti, ayarları kontrol edin.',
  ],
  'Choose the accounting app': ['انتخاب نرم‌افزار حسابداری', 'Muhasebe programını seçin'],
  'Download configuration without secrets': ['دانلود فایل تنظیمات، بدون رمزها', 'Ayarları indir (şifreler olmadan)'],
  'Accounting app behind “{0}”': ['نرم‌افزار حسابداری «{0}»', '“{0}” hangi programdan geliyor'],
  'Accounting app': ['نرم‌افزار حسابداری', 'Muhasebe programı'],
  'Product version': ['نسخهٔ نرم‌افزار', 'Ürün sürümü'],
  'How its invoices are read': ['روش خواندن فاکتورها', 'Faturaları nasıl okunsun'],
  'Sepidar API, version 112': ['API سپیدار، نسخهٔ 112', 'Sepidar API, sürüm 112'],
  'By a read contract in JSON': ['با توضیحی در JSON', 'JSON tanımıyla'],
  Currencies: ['واحدهای پول', 'Para birimleri'],
  'ID there': ['شناسه در آنجا', 'Oradaki numarası'],
  'Unit of the amounts': ['واحد مبلغ‌ها', 'Tutarların birimi'],
  'Add currency': ['افزودن واحد پول', 'Para birimi ekle'],
  'States of invoices': ['وضعیت‌های فاکتور', 'Fatura durumları'],
  'State there': ['وضعیت در آنجا', 'Oradaki durum'],
  'What it means here': ['معنای آن در اینجا', 'Buradaki anlamı'],
  'Add state': ['افزودن وضعیت', 'Durum ekle'],
  'Read contract': ['توضیح خواندن', 'JSON tanımı'],
  'The read contract must be valid JSON.': ['توضیح خواندن باید JSON معتبر باشد.', 'JSON tanımı geçerli değil.'],
  'I have compared this with the documentation of the program': [
    'این را با مستندات نرم‌افزار مقایسه کردم',
    'Bunu programın belgeleriyle karşılaştırdım',
  ],
})
