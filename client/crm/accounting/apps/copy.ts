import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Sepidar, Rayvarz and other apps through native Accounting connections.': [
    'سپیدار، رایورز و برنامه‌های دیگر از راه اتصال‌های حسابداری.',
    'Sepidar, Rayvarz ve diğer uygulamalar muhasebe bağlantılarıyla.',
  ],
  'Live connection requires your company’s version, license, documentation and access. Mappings are read-only; rial and toman are not converted.':
    [
      'اتصال واقعی به نسخه، مجوز، مستندات و دسترسی شرکت شما نیاز دارد. نگاشت‌ها فقط خواندنی‌اند؛ ریال و تومان به هم تبدیل نمی‌شوند.',
      'Canlı bağlantı şirketinizin sürümünü, lisansını, belgelerini ve erişimini gerektirir. Eşlemeler salt okunurdur; riyal ve tümen dönüştürülmez.',
    ],
  'Native Accounting connection settings': ['تنظیمات اتصال حسابداری', 'Muhasebe bağlantı ayarları'],
  'First create a permitted authenticated bridge in Accounting connection settings.': [
    'نخست در تنظیمات اتصال حسابداری یک ارسال تأییدشده بسازید.',
    'Önce muhasebe bağlantı ayarlarında kimliği doğrulanmış bir gönderim oluşturun.',
  ],
  'Other accounting app': ['برنامهٔ حسابداری دیگر', 'Başka muhasebe uygulaması'],
  'Not yet qualified with a real company instance.': [
    'هنوز با نمونهٔ واقعی یک شرکت آزموده نشده است.',
    'Henüz gerçek bir şirket örneğiyle denenmedi.',
  ],
  'The original connection changed; review this profile.': [
    'اتصال اصلی تغییر کرده است؛ این نمایه را بازبینی کنید.',
    'Asıl bağlantı değişti; bu profili denetleyin.',
  ],
  'Choose the accounting app': ['انتخاب برنامهٔ حسابداری', 'Muhasebe uygulamasını seç'],
  'Download configuration without secrets': [
    'بارگیری پیکربندی بدون رمزها',
    'Gizli bilgiler olmadan yapılandırmayı indir',
  ],
  'Accounting app behind “{0}”': ['برنامهٔ حسابداری پشت «{0}»', '“{0}” arkasındaki muhasebe uygulaması'],
  'Accounting app': ['برنامهٔ حسابداری', 'Muhasebe uygulaması'],
  'Product version': ['نسخهٔ برنامه', 'Ürün sürümü'],
  'How its invoices are read': ['روش خواندن فاکتورها', 'Faturalarının okunma yolu'],
  'Sepidar API, version 112': ['API سپیدار، نسخهٔ 112', 'Sepidar API, sürüm 112'],
  'By a read contract in JSON': ['با قرارداد خواندن در JSON', 'JSON okuma sözleşmesiyle'],
  Currencies: ['ارزها', 'Para birimleri'],
  'ID there': ['شناسه در آنجا', 'Oradaki kimlik'],
  'Unit of the amounts': ['واحد مبلغ‌ها', 'Tutarların birimi'],
  'Add currency': ['افزودن ارز', 'Para birimi ekle'],
  'States of invoices': ['وضعیت‌های فاکتور', 'Fatura durumları'],
  'State there': ['وضعیت در آنجا', 'Oradaki durum'],
  'What it means here': ['معنای آن در اینجا', 'Buradaki anlamı'],
  'Add state': ['افزودن وضعیت', 'Durum ekle'],
  'Read contract': ['قرارداد خواندن', 'Okuma sözleşmesi'],
  'The read contract must be valid JSON.': [
    'قرارداد خواندن باید JSON معتبر باشد.',
    'Okuma sözleşmesi geçerli JSON olmalıdır.',
  ],
  'I have compared this with the documentation of the program': [
    'این را با مستندات برنامه مقایسه کردم',
    'Bunu programın belgeleriyle karşılaştırdım',
  ],
})
