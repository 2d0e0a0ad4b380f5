/** In English, Persian and Turkish. */
export type Title = readonly [english: string, persian: string, turkish: string]

const registry = {
  overview: {
    title: ['Overview', 'نمای کلی', 'Genel bakış'],
    sections: {
      'my-work': ['My Work', 'کارهای من', 'İşlerim'],
      overview: ['Overview', 'نمای کلی', 'Genel bakış'],
      market: ['Market workflows', 'فرایندهای بازار', 'Pazar iş akışları'],
      'ai-assistance': ['Reviewed AI assistance', 'کمک هوش مصنوعی با بازبینی', 'Denetimli yapay zekâ yardımı'],
      'api-completion': ['CRM API', 'API مدیریت مشتریان', 'CRM API'],
      'sales-sequences': ['Sales outreach sequences', 'زنجیره‌های پیگیری فروش', 'Satış erişim dizileri'],
      'report-jobs': [
        'Large exports and scheduled reports',
        'خروجی‌های بزرگ و گزارش‌های زمان‌بندی‌شده',
        'Büyük dışa aktarmalar ve zamanlanmış raporlar',
      ],
      discovery: ['Search and web inquiries', 'جستجو و درخواست‌های وب', 'Arama ve web talepleri'],
      reports: ['Reports', 'گزارش‌ها', 'Raporlar'],
    },
  },
  customers: {
    title: ['Customers', 'مشتریان', 'Müşteriler'],
    sections: {
      contacts: ['Contacts', 'مخاطبان', 'Kişiler'],
      companies: ['Companies', 'شرکت‌ها', 'Şirketler'],
      segments: ['Customer segments', 'بخش‌بندی مشتریان', 'Müşteri segmentleri'],
      phonebook: ['Phone book', 'دفتر تلفن', 'Telefon rehberi'],
    },
  },
  sales: {
    title: ['Sales', 'فروش', 'Satış'],
    sections: {
      leads: ['Leads', 'سرنخ‌ها', 'Adaylar'],
      deals: ['Deals', 'فرصت‌های فروش', 'Fırsatlar'],
      quotes: ['Quotations', 'پیش‌فاکتورها', 'Teklifler'],
      approvals: ['Quotation approvals', 'تأیید پیش‌فاکتورها', 'Teklif onayları'],
      forecasts: ['Historical forecasts', 'پیش‌بینی‌های گذشته', 'Geçmiş tahminler'],
      'sales-targets': ['Sales targets', 'هدف‌های فروش', 'Satış hedefleri'],
      'forecast-planning': ['Forecast planning', 'برنامه‌ریزی پیش‌بینی', 'Tahmin planlama'],
      'stage-playbooks': ['Sales stage playbooks', 'راهنمای مرحله‌های فروش', 'Satış aşaması kılavuzları'],
      'revenue-work': [
        'Collections and commission proposals',
        'وصول و پیشنهاد پورسانت',
        'Tahsilat ve komisyon önerileri',
      ],
      'iran-accounting': [
        'Accounting app connections',
        'اتصال به نرم‌افزارهای حسابداری',
        'Muhasebe uygulaması bağlantıları',
      ],
      'outbound-calling': ['Click-to-call settings', 'تنظیمات تماس با یک کلیک', 'Tıkla-ara ayarları'],
    },
  },
  service: {
    title: ['Service', 'خدمات', 'Hizmet'],
    sections: {
      'agent-queue': ['Agent queue', 'صف کارشناسان', 'Temsilci kuyruğu'],
      tickets: ['Support', 'پشتیبانی', 'Destek'],
      'service-accounts': [
        'Service accounts and agreements',
        'حساب‌ها و قراردادهای خدمات',
        'Hizmet hesapları ve anlaşmaları',
      ],
      knowledge: ['Support knowledge', 'دانش پشتیبانی', 'Destek bilgileri'],
      'service-routing': ['Support routing and handoff', 'مسیریابی و تحویل پشتیبانی', 'Destek yönlendirme ve devir'],
    },
  },
  communications: {
    title: ['Communications', 'ارتباطات', 'İletişim'],
    sections: {
      campaigns: ['SMS campaigns', 'کمپین‌های پیامکی', 'SMS kampanyaları'],
      'email-campaigns': ['Email campaigns', 'کمپین‌های ایمیلی', 'E-posta kampanyaları'],
      whatsapp: ['WhatsApp', 'واتس‌اپ', 'WhatsApp'],
      telegram: ['Telegram', 'تلگرام', 'Telegram'],
      telephony: ['PBX calls', 'تماس‌های مرکز تلفن', 'Santral aramaları'],
      'website-chat': ['Website chat', 'گفتگوی وب‌سایت', 'Web sitesi sohbeti'],
      email: ['Customer email', 'ایمیل مشتریان', 'Müşteri e-postası'],
      mailboxes: ['Mailboxes', 'صندوق‌های ایمیل', 'Posta kutuları'],
      templates: ['SMS templates', 'قالب‌های پیامک', 'SMS şablonları'],
      'email-templates': ['Email templates', 'قالب‌های ایمیل', 'E-posta şablonları'],
      inbound: ['Incoming messages', 'پیام‌های دریافتی', 'Gelen mesajlar'],
      panels: ['SMS panels', 'پنل‌های پیامک', 'SMS panelleri'],
      bale: ['Bale', 'بله', 'Bale'],
    },
  },
  administration: {
    title: ['Administration', 'مدیریت', 'Yönetim'],
    sections: {
      'field-policy': ['Field permissions', 'دسترسی فیلدها', 'Alan izinleri'],
      'growth-configuration': ['Configuration simulation', 'شبیه‌سازی پیکربندی', 'Yapılandırma simülasyonu'],
      'data-quality': ['Data quality', 'کیفیت داده‌ها', 'Veri kalitesi'],
      acquisition: ['Acquisition and attribution', 'جذب و منشأ مشتری', 'Edinme ve kaynak'],
      'custom-properties': [
        'Properties and custom objects',
        'ویژگی‌ها و موجودیت‌های سفارشی',
        'Özellikler ve özel nesneler',
      ],
      'customer-governance': ['Lifecycle and territories', 'چرخهٔ عمر و قلمروها', 'Yaşam döngüsü ve bölgeler'],
      'vault-import': ['Vault phone import', 'ورود شماره‌ها از گاوصندوق', 'Kasadan telefon aktarımı'],
      automations: ['Workflows', 'گردش‌های کار', 'İş akışları'],
      'forms-intake': ['Forms intake', 'دریافت از فرم‌ها', 'Formlardan kayıt'],
      imports: ['Customer imports', 'ورود مشتریان', 'Müşteri içe aktarma'],
      products: ['Products and services', 'محصولات و خدمات', 'Ürünler ve hizmetler'],
      'template-gallery': ['Template gallery', 'گالری قالب‌ها', 'Şablon galerisi'],
      'quote-templates': ['Quotation templates', 'قالب‌های پیش‌فاکتور', 'Teklif şablonları'],
      configuration: ['Configuration', 'پیکربندی', 'Yapılandırma'],
      pricing: ['Price books', 'دفترهای قیمت', 'Fiyat listeleri'],
      'commercial-policy': ['Quotation approval policy', 'سیاست تأیید پیش‌فاکتور', 'Teklif onay politikası'],
      'data-lifecycle': ['Data lifecycle', 'چرخهٔ عمر داده‌ها', 'Veri yaşam döngüsü'],
      locale: ['Language and display', 'زبان و نمایش', 'Dil ve görünüm'],
      'connector-operations': ['Connector operations', 'عملیات اتصال‌ها', 'Bağlayıcı işlemleri'],
      accounting: ['Accounting references', 'مرجع‌های حسابداری', 'Muhasebe referansları'],
      'lead-scoring': ['Lead scoring', 'امتیازدهی سرنخ‌ها', 'Aday puanlama'],
      'lead-distribution': ['Lead distribution', 'توزیع سرنخ‌ها', 'Aday dağıtımı'],
      'industry-starters': ['Industry starters', 'شروع‌های آمادهٔ صنعت', 'Sektör başlangıçları'],
    },
  },
} as const satisfies Record<string, { title: Title; sections: Record<string, Title> }>

type Groups = typeof registry
/** What the address calls a section: `/CRM?section=deals`. */
export type CrmSectionKey = 'get-started' | { [Group in keyof Groups]: keyof Groups[Group]['sections'] }[keyof Groups]

/** All sections that customers, sales and service can have, by group, in the order of the navigation. */
export const CrmSectionRegistry = Object.entries(registry).map(([id, { title, sections }]) => ({
  id,
  title: title as Title,
  sections: Object.entries(sections).map(([key, title]) => ({ key: key as CrmSectionKey, title: title as Title })),
}))

const titles = new Map<string, Title>([
  ['get-started', ['CRM setup', 'راه‌اندازی مشتریان', 'CRM kurulumu']],
  ...CrmSectionRegistry.flatMap(({ sections }) => sections.map(({ key, title }) => [key, title] as const)),
])

export const titleOfCrmSection = (key: CrmSectionKey) => titles.get(key)!
export const isCrmSection = (key: string | null): key is CrmSectionKey => titles.has(key ?? '')
