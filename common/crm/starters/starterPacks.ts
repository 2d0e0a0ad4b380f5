import type { PackRule } from '#common/automations/packs/builtInAutomationPacks.ts'
import type { Words } from '#common/core/text/words.ts'
import type { PropertySchema } from '#common/crm/properties/records.ts'
import type { DealCategory } from '#common/crm/records/recordLabels.ts'
import type { FormStarter } from '#common/forms/starters.ts'

/** What people choose from a starter, in the order in which it is made. */
export const STARTER_COMPONENTS = ['pipeline', 'queue', 'properties', 'form', 'rule'] as const
export type StarterComponent = (typeof STARTER_COMPONENTS)[number]

export interface StarterProperty extends Pick<PropertySchema, 'type' | 'target'> {
  key: string
  title: Words
  options?: readonly Words[]
}

export interface StarterPack {
  title: Words
  /** For whom it is. */
  description: Words
  pipeline: {
    key: string
    title: Words
    stages: readonly { key: string; title: Words; probability: number; category?: DealCategory }[]
  }
  queue: { key: string; title: Words }
  properties: readonly StarterProperty[]
  form: FormStarter
  /** It makes this task for whoever has installed it, once they switch it on. */
  rule: { title: Words; task: Words } & Pick<PackRule, 'triggerJson' | 'conditionsJson'>
}

const name = ['TEXT', ['Full name', 'نام کامل', 'Ad soyad']] as const
const email = ['EMAIL', ['Email', 'ایمیل', 'E-posta']] as const
const phone = ['PHONE', ['Phone', 'تلفن', 'Telefon']] as const
const company = ['TEXT', ['Company', 'شرکت', 'Şirket']] as const

const won = (...title: Words) => ({ key: 'won', title, probability: 100, category: 'WON' }) as const
const lost = (...title: Words) => ({ key: 'lost', title, probability: 0, category: 'LOST' }) as const
const enquiry = { key: 'enquiry', title: ['Enquiry', 'درخواست', 'Talep'], probability: 10 } as const
const offer = {
  key: 'offer',
  title: ['Offer sent', 'پیشنهاد فرستاده شد', 'Teklif gönderildi'],
  probability: 50,
} as const

const whenWon = {
  triggerJson: { eventType: 'crm.deal.stage_changed', filtersJson: {} },
  conditionsJson: { operator: 'AND', conditions: [{ field: 'deal.status', op: 'is', value: 'WON' }] },
} as const satisfies Partial<PackRule>

/** With what a trade can begin. Raise `STARTER_VERSION` when one of these gets something new. */
export const starterPacks = {
  B2B_SERVICES: {
    title: ['B2B services', 'خدمات به شرکت‌ها', 'Kurumsal hizmetler'],
    description: [
      'For consultants, agencies and others who work for companies.',
      'برای مشاوران، آژانس‌ها و دیگرانی که برای شرکت‌ها کار می‌کنند.',
      'Danışmanlar, ajanslar ve şirketler için çalışan herkes için.',
    ],
    pipeline: {
      key: 'b2b-services',
      title: ['Projects', 'پروژه‌ها', 'Projeler'],
      stages: [
        enquiry,
        { key: 'needs', title: ['Needs agreed', 'توافق بر نیازها', 'İhtiyaçlar netleşti'], probability: 30 },
        offer,
        { key: 'negotiation', title: ['Negotiation', 'مذاکره', 'Pazarlık'], probability: 75 },
        won('Won', 'موفق', 'Kazanıldı'),
        lost('Lost', 'ناموفق', 'Kaybedildi'),
      ],
    },
    queue: { key: 'client-requests', title: ['Client requests', 'درخواست‌های مشتریان', 'Müşteri talepleri'] },
    properties: [
      { key: 'industry', title: ['Industry', 'صنعت', 'Sektör'], type: 'text', target: 'CUSTOMER' },
      { key: 'employees', title: ['Employees', 'کارکنان', 'Çalışan sayısı'], type: 'number', target: 'CUSTOMER' },
      {
        key: 'contract-type',
        title: ['Type of contract', 'نوع قرارداد', 'Sözleşme türü'],
        type: 'dropdown',
        target: 'RECORD',
        options: [
          ['Fixed price', 'مبلغ ثابت', 'Sabit fiyat'],
          ['By the hour', 'ساعتی', 'Saatlik'],
          ['Retainer', 'اشتراک ماهانه', 'Aylık anlaşma'],
        ],
      },
    ],
    form: {
      title: ['Project enquiry', 'درخواست پروژه', 'Proje talebi'],
      fields: [
        name,
        company,
        email,
        phone,
        ['TEXTAREA', ['What is it about?', 'موضوع چیست؟', 'Konu nedir?']],
        ['DATE', ['When should it begin?', 'چه زمانی شروع شود؟', 'Ne zaman başlamalı?']],
      ],
    },
    rule: {
      title: [
        'Plan the kick-off of a won deal',
        'برنامه‌ریزی شروع پروژه پس از فروش',
        'Kazanılan fırsatın başlangıcını planla',
      ],
      task: ['Plan the kick-off with the customer', 'برنامه‌ریزی جلسهٔ شروع با مشتری', 'Müşteriyle başlangıcı planla'],
      ...whenWon,
    },
  },
  RETAIL: {
    title: ['Retail', 'خرده‌فروشی', 'Perakende'],
    description: [
      'For shops that sell on advice, and look after what they have sold.',
      'برای فروشگاه‌هایی که با مشاوره می‌فروشند و خدمات پس از فروش دارند.',
      'Danışarak satan ve satış sonrası hizmet veren mağazalar için.',
    ],
    pipeline: {
      key: 'retail',
      title: ['Orders', 'سفارش‌ها', 'Siparişler'],
      stages: [
        enquiry,
        { key: 'advised', title: ['Advised', 'مشاوره داده شد', 'Bilgi verildi'], probability: 40 },
        { key: 'reserved', title: ['Reserved', 'رزرو شد', 'Ayırtıldı'], probability: 80 },
        won('Sold', 'فروخته شد', 'Satıldı'),
        lost('Not sold', 'فروخته نشد', 'Satılmadı'),
      ],
    },
    queue: { key: 'returns', title: ['Returns and complaints', 'مرجوعی و شکایت', 'İade ve şikâyet'] },
    properties: [
      {
        key: 'branch',
        title: ['Usual branch', 'شعبهٔ همیشگی', 'Genelde gittiği şube'],
        type: 'text',
        target: 'CUSTOMER',
      },
      {
        key: 'loyalty-card',
        title: ['Loyalty card', 'کارت باشگاه مشتریان', 'Sadakat kartı'],
        type: 'text',
        target: 'CUSTOMER',
      },
      {
        key: 'order-number',
        title: ['Order number', 'شمارهٔ سفارش', 'Sipariş numarası'],
        type: 'text',
        target: 'RECORD',
      },
    ],
    form: {
      title: ['Return or complaint', 'مرجوعی یا شکایت', 'İade veya şikâyet'],
      fields: [
        name,
        email,
        ['TEXT', ['Order number', 'شمارهٔ سفارش', 'Sipariş numarası']],
        [
          'DROPDOWN',
          ['What do you want?', 'چه می‌خواهید؟', 'Ne yapmamızı istersiniz?'],
          [
            ['Money back', 'بازگشت پول', 'Para iadesi'],
            ['Another one', 'تعویض', 'Değişim'],
            ['A repair', 'تعمیر', 'Onarım'],
          ],
        ],
        ['TEXTAREA', ['What is wrong with it?', 'چه مشکلی دارد؟', 'Sorun nedir?']],
      ],
    },
    rule: {
      title: ['Ask after a resolved request', 'پیگیری پس از حل درخواست', 'Çözülen talepten sonra ara'],
      task: [
        'Ask the customer whether all is well now',
        'از مشتری بپرسید که آیا همه چیز خوب است',
        'Müşteriye her şeyin yolunda olup olmadığını sor',
      ],
      triggerJson: { eventType: 'crm.ticket.status_changed', filtersJson: { toStatus: 'RESOLVED' } },
      conditionsJson: null,
    },
  },
  MANUFACTURING: {
    title: ['Manufacturing', 'تولید', 'Üretim'],
    description: [
      'For those who make things to order, from the drawing to the delivery.',
      'برای کسانی که سفارشی تولید می‌کنند، از نقشه تا تحویل.',
      'Çizimden teslimata, siparişe göre üretenler için.',
    ],
    pipeline: {
      key: 'manufacturing',
      title: ['Production orders', 'سفارش‌های تولید', 'Üretim siparişleri'],
      stages: [
        enquiry,
        { key: 'drawing', title: ['Drawing checked', 'نقشه بررسی شد', 'Çizim incelendi'], probability: 30 },
        offer,
        { key: 'sample', title: ['Sample approved', 'نمونه تأیید شد', 'Numune onaylandı'], probability: 80 },
        won('Ordered', 'سفارش داده شد', 'Sipariş verildi'),
        lost('Lost', 'ناموفق', 'Kaybedildi'),
      ],
    },
    queue: { key: 'technical-service', title: ['Technical service', 'خدمات فنی', 'Teknik servis'] },
    properties: [
      { key: 'quantity', title: ['Quantity', 'تعداد', 'Miktar'], type: 'number', target: 'RECORD' },
      {
        key: 'delivery-date',
        title: ['Delivery date', 'تاریخ تحویل', 'Teslim tarihi'],
        type: 'date',
        target: 'RECORD',
      },
      {
        key: 'serial-number',
        title: ['Serial number', 'شمارهٔ سریال', 'Seri numarası'],
        type: 'text',
        target: 'RECORD',
      },
    ],
    form: {
      title: ['Request for a part', 'درخواست قطعه', 'Parça talebi'],
      fields: [
        company,
        name,
        email,
        ['NUMBER', ['How many?', 'چند عدد؟', 'Kaç adet?']],
        ['FILE', ['Drawing', 'نقشه', 'Çizim']],
        ['DATE', ['Needed by', 'تا چه زمانی لازم است', 'Ne zamana kadar gerekli']],
      ],
    },
    rule: {
      title: ['Hand a won order to production', 'تحویل سفارش به تولید', 'Kazanılan siparişi üretime devret'],
      task: ['Hand the order to production', 'تحویل سفارش به تولید', 'Siparişi üretime devret'],
      ...whenWon,
    },
  },
  EDUCATION: {
    title: ['Education', 'آموزش', 'Eğitim'],
    description: [
      'For schools and courses, from the first question to the first lesson.',
      'برای مدرسه‌ها و دوره‌ها، از نخستین پرسش تا نخستین درس.',
      'İlk sorudan ilk derse kadar, okullar ve kurslar için.',
    ],
    pipeline: {
      key: 'education',
      title: ['Admissions', 'پذیرش', 'Kayıtlar'],
      stages: [
        enquiry,
        { key: 'trial', title: ['Trial lesson', 'درس آزمایشی', 'Deneme dersi'], probability: 40 },
        { key: 'application', title: ['Application', 'درخواست پذیرش', 'Başvuru'], probability: 70 },
        won('Enrolled', 'ثبت‌نام شد', 'Kaydoldu'),
        lost('Withdrawn', 'منصرف شد', 'Vazgeçti'),
      ],
    },
    queue: { key: 'student-services', title: ['Student services', 'خدمات دانشجویان', 'Öğrenci işleri'] },
    properties: [
      { key: 'guardian', title: ['Parent or guardian', 'والد یا سرپرست', 'Veli'], type: 'text', target: 'CUSTOMER' },
      { key: 'course', title: ['Course', 'دوره', 'Kurs'], type: 'text', target: 'RECORD' },
      { key: 'first-lesson', title: ['First lesson', 'نخستین درس', 'İlk ders'], type: 'date', target: 'RECORD' },
    ],
    form: {
      title: ['Application for a course', 'درخواست شرکت در دوره', 'Kurs başvurusu'],
      fields: [
        name,
        email,
        phone,
        ['TEXT', ['Which course?', 'کدام دوره؟', 'Hangi kurs?']],
        ['TEXTAREA', ['What do you know already?', 'از پیش چه می‌دانید؟', 'Şu anki seviyeniz nedir?']],
      ],
    },
    rule: {
      title: ['Call new leads back', 'تماس با سرنخ‌های تازه', 'Yeni adayları geri ara'],
      task: ['Call back and offer a trial lesson', 'تماس و پیشنهاد درس آزمایشی', 'Geri ara ve deneme dersi öner'],
      triggerJson: { eventType: 'crm.record.created', filtersJson: { recordKind: 'LEAD' } },
      conditionsJson: null,
    },
  },
} as const satisfies Record<string, StarterPack>
export type StarterPackKey = keyof typeof starterPacks
export const STARTER_PACKS = Object.keys(starterPacks) as [StarterPackKey, ...StarterPackKey[]]
export const STARTER_VERSION = 1
