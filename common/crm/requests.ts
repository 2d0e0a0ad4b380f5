/** What happens once for each request in the CRM, with what people call it: a row for whatever somebody can save. */
export const requests = {
  CRM_CUSTOMER: ['Customer', 'مشتری', 'Müşteri'],
  CUSTOMER_ASSIGNMENT: ['Lifecycle and territory', 'چرخهٔ عمر و قلمرو', 'Yaşam döngüsü ve bölge'],
  CRM_RECORD: ['Lead, deal or ticket', 'سرنخ، فرصت فروش یا درخواست پشتیبانی', 'Aday, fırsat veya destek talebi'],
  CRM_QUOTE: ['Quotation version', 'نسخهٔ پیش‌فاکتور', 'Teklif sürümü'],
  CRM_QUOTE_APPROVAL: ['Quotation approval', 'تأیید پیش‌فاکتور', 'Teklif onayı'],
  CRM_QUOTE_ISSUE: ['Number or status of a quotation', 'شماره یا وضعیت پیش‌فاکتور', 'Teklif numarası veya durumu'],
  CRM_NOTE: ['Private note', 'یادداشت خصوصی', 'Özel not'],
  CONNECTED_WORK: ['New task or meeting', 'تسک یا جلسهٔ تازه', 'Yeni görev veya toplantı'],
  CRM_CONFIGURATION: ['CRM configuration', 'پیکربندی مدیریت مشتریان', 'CRM yapılandırması'],
  CRM_PRODUCT: ['Product', 'محصول', 'Ürün'],
  CRM_PROPERTY: ['Property', 'ویژگی', 'Özellik'],
  CRM_EVENT_CONNECTION: ['External connection', 'اتصال بیرونی', 'Dış bağlantı'],
  MACRO_RUN: ['Service macro', 'ماکروی خدمات', 'Hizmet makrosu'],
  GROWTH_DRAFT: ['Configuration draft', 'پیش‌نویس پیکربندی', 'Yapılandırma taslağı'],
  GROWTH_PUBLISH: ['Publishing of a configuration', 'انتشار پیکربندی', 'Yapılandırma yayımlama'],
  INDUSTRY_STARTER: ['Industry starter', 'شروع آمادهٔ صنعت', 'Sektör başlangıcı'],
  FIELD_POLICY: ['Field permissions', 'دسترسی فیلدها', 'Alan izinleri'],
  SCORING_EVALUATION: ['Lead evaluation', 'ارزیابی سرنخ', 'Aday değerlendirmesi'],
  SCORING_ROUTE: ['Recommended owner', 'مالک پیشنهادی', 'Önerilen sahip'],
  CRM_ASSIGNMENT: ['Owner and team', 'مالک و تیم', 'Sahip ve ekip'],
  CRM_SHARING: ['Individual access', 'دسترسی فردی', 'Kişisel erişim'],
  LOCALE_PREFERENCE: ['Language and display', 'زبان و نمایش', 'Dil ve görünüm'],
  DAILY_PREFERENCE: ['Daily view', 'نمای روزانه', 'Günlük görünüm'],
  SALES_BATCH: ['Assignment of several records', 'واگذاری چند پرونده', 'Birden çok kaydı atama'],
  TICKET_COMPOSITION: ['Ticket split or merge', 'تفکیک یا ادغام درخواست', 'Talebi bölme veya birleştirme'],
  CRM_VIEW: ['Saved view', 'نمای ذخیره‌شده', 'Kayıtlı görünüm'],
  CRM_SEGMENT: ['Customer segment', 'بخش مشتریان', 'Müşteri segmenti'],
  OFFLINE_PACK: ['Offline pack', 'بستهٔ آفلاین', 'Çevrimdışı paket'],
  OFFLINE_SYNC: ['Change made offline', 'تغییر آفلاین', 'Çevrimdışı değişiklik'],
  CRM_SERVICE: ['Service decision', 'تصمیم زمان خدمت', 'Hizmet süresi kararı'],
  SERVICE_AGREEMENT: ['Service agreement', 'قرارداد خدمات', 'Hizmet anlaşması'],
  KNOWLEDGE_SAVE: ['Support guidance', 'راهنمای پشتیبانی', 'Destek rehberi'],
  KNOWLEDGE_LINK: ['Guidance for a ticket', 'راهنمای یک درخواست', 'Talep için rehber'],
  KNOWLEDGE_PUBLISH: ['Publishing of guidance', 'انتشار راهنما', 'Rehber yayımlama'],
  KNOWLEDGE_REVOKE: ['End of a publication', 'لغو انتشار', 'Yayını geri alma'],
  INQUIRY_ROUTE: ['Assignment of an inquiry', 'تخصیص درخواست', 'Talep ataması'],
  DISCOVERY_INTAKE: [
    'Lead or ticket from an inquiry',
    'سرنخ یا درخواست پشتیبانی از وب‌سایت',
    'Talepten aday veya destek talebi',
  ],
} as const

type Own = typeof requests
declare module '#common/core/requests.ts' {
  interface RequestFamilies extends Own {}
}
