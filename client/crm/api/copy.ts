import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'CRM API and external workflows': ['API مدیریت مشتریان و گردش‌های کار بیرونی', 'CRM API ve dış iş akışları'],
  'Use a scoped workspace key and the same current permissions as native CRM. Review each write and keep its original request key.':
    [
      'از کلید ورکاسپیس با دسترسی مشخص و همان مجوزهای فعلی مدیریت مشتریان استفاده کنید. هر نوشتن را بازبینی کنید و کلید درخواست اصلی آن را نگه دارید.',
      'Kapsamı belirli bir çalışma alanı anahtarı ve CRM’deki güncel izinlerin aynısını kullanın. Her yazmayı inceleyin ve asıl istek anahtarını saklayın.',
    ],
  'Manage native scoped API keys': ['مدیریت کلیدهای API', 'API anahtarlarını yönet'],
  'The owner of the workspace makes its API keys.': [
    'کلیدهای API را مالک ورکاسپیس می‌سازد.',
    'API anahtarlarını çalışma alanının sahibi oluşturur.',
  ],
  'Exact CRM operation': ['عملیات دقیق مدیریت مشتریان', 'Kesin CRM işlemi'],
  'Choose an operation': ['یک عملیات انتخاب کنید', 'Bir işlem seçin'],
  'Required scopes': ['دسترسی‌های لازم', 'Gerekli kapsamlar'],
  Request: ['درخواست', 'Talep'],
  'Returns only currently permitted original data. External reads also require export permission.': [
    'فقط دادهٔ اصلی را که اکنون مجاز است برمی‌گرداند. خواندن از بیرون به مجوز خروجی گرفتن هم نیاز دارد.',
    'Yalnızca şu anda izin verilen asıl verileri döndürür. Dışarıdan okumak için dışa aktarma izni de gerekir.',
  ],
  'The native service checks the original source, current rights and reviewed version before committing. A repeated write returns neutral receipt metadata.':
    [
      'پیش از ثبت، منبع اصلی، مجوزهای فعلی و نسخهٔ بازبینی‌شده بررسی می‌شود. نوشتن تکراری فقط رسید همان درخواست را برمی‌گرداند.',
      'Kaydetmeden önce asıl kaynak, güncel haklar ve incelenen sürüm denetlenir. Yinelenen yazma yalnızca aynı isteğin makbuzunu döndürür.',
    ],
  'Download operation reference': ['دانلود راهنمای عملیات', 'İşlem başvurusunu indir'],
  'Operation reference downloaded. It contains no key or customer data.': [
    'راهنمای عملیات دانلود شد. کلید یا دادهٔ مشتری در آن نیست.',
    'İşlem başvurusu indirildi. Anahtar veya müşteri verisi içermez.',
  ],
  'Events of automations': ['رویدادهای اتوماسیون', 'Otomasyon olayları'],
  'Existing native service and accounting routes': [
    'مسیرهای موجود خدمات و حسابداری',
    'Mevcut hizmet ve muhasebe yolları',
  ],
  'Original accounting observations': ['مشاهده‌های اصلی حسابداری', 'Özgün muhasebe gözlemleri'],
  'External workflow qualification': ['تأیید گردش کار بیرونی', 'Dış iş akışı onayı'],
  'A real application/account contract and an approved source-to-destination workflow are required before live qualification.':
    [
      'پیش از تأیید واقعی، قرارداد با برنامه یا حساب واقعی و گردش کار تأییدشده از مبدأ تا مقصد لازم است.',
      'Canlı onaydan önce gerçek bir uygulama veya hesap sözleşmesi ve kaynaktan hedefe onaylı bir iş akışı gerekir.',
    ],
  'Current webhook definitions use the native signing and permission checks. A saved definition does not prove delivery.':
    [
      'وب‌هوک‌های فعلی با امضا و بررسی مجوزهای خود برنامه کار می‌کنند. تعریف ذخیره‌شده به معنای تحویل نیست.',
      'Geçerli webhook tanımları yerleşik imza ve izin denetimlerini kullanır. Kayıtlı bir tanım teslimatı kanıtlamaz.',
    ],
  'Enabled for current signed events': ['فعال برای رویدادهای امضاشدهٔ فعلی', 'Geçerli imzalı olaylar için etkin'],
  'Live delivery qualification pending': ['در انتظار تأیید تحویل واقعی', 'Canlı teslimat onayı bekleniyor'],
  'No native CRM webhook is configured.': ['هیچ وب‌هوکی تنظیم نشده است.', 'Yapılandırılmış CRM webhook’u yok.'],
})
