/** In English, Persian and Turkish. */
export type Title = readonly [english: string, persian: string, turkish: string]

const registry = {
  overview: {
    title: ['Overview', 'نمای کلی', 'Genel bakış'],
    sections: {
      'my-work': ['My Work', 'کارهای من', 'İşlerim'],
      overview: ['Overview', 'نمای کلی', 'Genel bakış'],
      market: ['Market workflows', 'فروشگاه، بازدید و امتیاز', 'Mağaza, sadakat ve saha'],
      'ai-assistance': ['Reviewed AI assistance', 'دستیار هوش مصنوعی', 'Yapay zekâ yardımı'],
      'api-completion': ['CRM API', 'API', 'CRM API'],
      'sales-sequences': ['Sales outreach sequences', 'زنجیره‌های پیگیری فروش', 'Otomatik satış takibi'],
      'report-jobs': [
        'Large exports and scheduled reports',
        'خروجی‌های بزرگ و گزارش‌های دوره‌ای',
        'Büyük dosyalar ve düzenli raporlar',
      ],
      discovery: ['Search and web inquiries', 'جستجو و پیام‌های وب‌سایت', 'Arama ve web talepleri'],
      reports: ['Reports', 'گزارش‌ها', 'Raporlar'],
    },
  },
  customers: {
    title: ['Customers', 'مشتریان', 'Müşteriler'],
    sections: {
      contacts: ['Contacts', 'مخاطبان', 'Kişiler'],
      companies: ['Companies', 'شرکت‌ها', 'Şirketler'],
      segments: ['Customer segments', 'گروه‌های مشتریان', 'Müşteri segmentleri'],
      phonebook: ['Phone book', 'دفتر تلفن', 'Telefon rehberi'],
    },
  },
  sales: {
    title: ['Sales', 'فروش', 'Satış'],
    sections: {
      leads: ['Leads', 'سرنخ‌ها', 'Müşteri adayları'],
      deals: ['Deals', 'فرصت‌های فروش', 'Fırsatlar'],
      quotes: ['Quotations', 'پیش‌فاکتورها', 'Teklifler'],
      approvals: ['Quotation approvals', 'تأیید پیش‌فاکتورها', 'Teklif onayları'],
      forecasts: ['Historical forecasts', 'گزارش پیش‌بینی‌ها', 'Geçmiş tahminler'],
      'sales-targets': ['Sales targets', 'هدف‌های فروش', 'Satış hedefleri'],
      'forecast-planning': ['Forecast planning', 'پیش‌بینی فروش', 'Satış tahmini'],
      'stage-playbooks': ['Sales stage playbooks', 'راهنمای مرحله‌های فروش', 'Aşama kılavuzları'],
      'revenue-work': ['Collections and commission proposals', 'طلب‌ها و پورسانت', 'Tahsilat ve primler'],
      'iran-accounting': ['Accounting app connections', 'اتصال به نرم‌افزارهای حسابداری', 'Muhasebe programları'],
      'outbound-calling': ['Click-to-call settings', 'تنظیم تماس با یک کلیک', 'Tek tıkla arama'],
    },
  },
  service: {
    title: ['Service', 'خدمات', 'Hizmet'],
    sections: {
      'agent-queue': ['Agent queue', 'درخواست‌های در صف', 'Yanıt bekleyen talepler'],
      tickets: ['Support', 'پشتیبانی', 'Destek'],
      'service-accounts': ['Service accounts and agreements', 'حساب‌ها و قراردادهای خدمات', 'Hizmet anlaşmaları'],
      knowledge: ['Support knowledge', 'راهنماهای پشتیبانی', 'Destek bilgi bankası'],
      'service-routing': ['Support routing and handoff', 'تقسیم و واگذاری درخواست‌ها', 'Talepleri dağıtma ve devretme'],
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
      'field-policy': ['Field permissions', 'دسترسی فیلدها', 'Alanları kimler görür'],
      'growth-configuration': ['Configuration simulation', 'آزمایش تنظیمات', 'Ayar değişikliklerini dene'],
      'data-quality': ['Data quality', 'کیفیت داده‌ها', 'Eksik ve yinelenen bilgiler'],
      acquisition: ['Acquisition and attribution', 'مشتریان از کجا می‌آیند', 'Müşteriler nereden geliyor'],
      'custom-properties': ['Properties and custom objects', 'ویژگی‌ها و فهرست‌های سفارشی', 'Alanlar ve özel kayıtlar'],
      'customer-governance': ['Lifecycle and territories', 'مراحل و منطقه‌های مشتریان', 'Müşteri aşamaları ve bölgeler'],
      'vault-import': ['Vault phone import', 'آوردن شماره‌ها از گاوصندوق', 'Kasadan telefon ekleme'],
      automations: ['Workflows', 'گردش‌های کار', 'İş akışları'],
      'forms-intake': ['Forms intake', 'مشتریان از فرم‌ها', 'Formlardan gelenler'],
      imports: ['Customer imports', 'وارد کردن مشتریان', 'Müşterileri içe aktar'],
      products: ['Products and services', 'محصولات و خدمات', 'Ürünler ve hizmetler'],
      'template-gallery': ['Template gallery', 'گالری قالب‌ها', 'Şablon galerisi'],
      'quote-templates': ['Quotation templates', 'قالب‌های پیش‌فاکتور', 'Teklif şablonları'],
      configuration: ['Configuration', 'تنظیمات', 'Satış ve destek ayarları'],
      pricing: ['Price books', 'دفترهای قیمت', 'Fiyat listeleri'],
      'commercial-policy': ['Quotation approval policy', 'قواعد تأیید پیش‌فاکتور', 'Teklif onay kuralları'],
      'data-lifecycle': ['Data lifecycle', 'نگهداری و حذف داده‌ها', 'Veri saklama ve silme'],
      locale: ['Language and display', 'زبان و نمایش', 'Dil ve görünüm'],
      'connector-operations': ['Connector operations', 'وضعیت اتصال‌ها', 'Bağlantıların durumu'],
      accounting: ['Accounting references', 'حسابداری', 'Muhasebe kayıtları'],
      'lead-scoring': ['Lead scoring', 'امتیازدهی سرنخ‌ها', 'Aday puanlama'],
      'lead-distribution': ['Lead distribution', 'تقسیم سرنخ‌ها', 'Adayları dağıtma'],
      'industry-starters': ['Industry starters', 'بسته‌های آماده برای هر صنف', 'Sektöre göre hazır ayarlar'],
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
