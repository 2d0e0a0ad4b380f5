import { type Language, pickLanguageText } from '#common/core/text/language.ts'
import type { StatusGroup, StatusRecord } from '#common/tasks/statusVocabulary.ts'
import { DONE_STATUS_COLOR } from '#common/tasks/statusWorkflow.ts'

type Names = readonly [english: string, persian: string, turkish: string]

const words = {
  answered: ['Answered', 'پاسخ داده‌شده', 'Yanıtlandı'],
  applied: ['Applied', 'درخواست‌داده', 'Başvurdu'],
  approved: ['Approved', 'تأییدشده', 'Onaylandı'],
  backlog: ['Backlog', 'بکلاگ', 'İş listesi'],
  brief: ['Brief', 'بریف', 'Brif'],
  completed: ['Completed', 'تکمیل‌شده', 'Tamamlandı'],
  contacted: ['Contacted', 'تماس گرفته‌شده', 'İletişime geçildi'],
  delivered: ['Delivered', 'تحویل‌شده', 'Teslim edildi'],
  designing: ['Designing', 'در حال طراحی', 'Tasarlanıyor'],
  done: ['Done', 'انجام‌شده', 'Tamamlandı'],
  draft: ['Draft', 'پیش‌نویس', 'Taslak'],
  editing: ['Editing', 'در حال تدوین', 'Düzenleniyor'],
  hired: ['Hired', 'استخدام‌شده', 'İşe alındı'],
  idea: ['Idea', 'ایده', 'Fikir'],
  in_development: ['In development', 'در حال توسعه', 'Geliştiriliyor'],
  in_production: ['In production', 'در حال تولید', 'Üretiliyor'],
  in_progress: ['In progress', 'در حال انجام', 'Devam ediyor'],
  in_review: ['In review', 'در حال بازبینی', 'İncelemede'],
  interview: ['Interview', 'مصاحبه', 'Mülakat'],
  investigating: ['Investigating', 'در حال بررسی', 'Araştırılıyor'],
  lead: ['Lead', 'سرنخ', 'Aday müşteri'],
  live: ['Live', 'در حال اجرا', 'Yayında'],
  mixing: ['Mixing', 'میکس', 'Miksaj'],
  negotiating: ['Negotiating', 'در حال مذاکره', 'Müzakere'],
  new: ['New', 'جدید', 'Yeni'],
  offer: ['Offer', 'پیشنهاد کار', 'Teklif'],
  ordered: ['Order received', 'سفارش دریافت‌شده', 'Sipariş alındı'],
  packing: ['Packing', 'بسته‌بندی', 'Paketleniyor'],
  paid: ['Paid', 'پرداخت‌شده', 'Ödendi'],
  planned: ['Planned', 'برنامه‌ریزی‌شده', 'Planlandı'],
  proposal: ['Proposal sent', 'پیشنهاد ارسال‌شده', 'Teklif gönderildi'],
  published: ['Published', 'منتشرشده', 'Yayımlandı'],
  quoted: ['Quoted', 'نرخ اعلام‌شده', 'Fiyat verildi'],
  ready: ['Ready', 'آماده', 'Hazır'],
  received: ['Received', 'دریافت‌شده', 'Alındı'],
  recording: ['Recording', 'در حال ضبط', 'Kaydediliyor'],
  released: ['Released', 'منتشرشده', 'Yayınlandı'],
  requested: ['Requested', 'درخواست‌شده', 'Talep edildi'],
  resolved: ['Resolved', 'حل‌شده', 'Çözüldü'],
  revising: ['Revising', 'در حال اصلاح', 'Düzeltiliyor'],
  screening: ['Screening', 'بررسی اولیه', 'Ön eleme'],
  shipped: ['Shipped', 'ارسال‌شده', 'Kargoda'],
  signature: ['Awaiting signature', 'در انتظار امضا', 'İmza bekliyor'],
  signed: ['Signed', 'امضاشده', 'İmzalandı'],
  testing: ['Testing', 'در حال آزمایش', 'Test ediliyor'],
  todo: ['To do', 'برای انجام', 'Yapılacak'],
  waiting: ['Waiting', 'در انتظار', 'Beklemede'],
  won: ['Won', 'موفق', 'Kazanıldı'],
  writing: ['Writing', 'در حال نگارش', 'Yazılıyor'],
} as const satisfies Record<string, Names>
type Word = keyof typeof words

/** What has not been started, what is on its way, and what is done. */
const sets: [id: string, name: Names, open: Word[], active: Word[], done: Word][] = [
  ['normal', ['Normal', 'عادی', 'Normal'], ['todo'], ['in_progress'], 'done'],
  ['technical', ['Technical', 'فنی', 'Teknik'], ['new'], ['investigating', 'waiting', 'testing'], 'resolved'],
  [
    'software',
    ['Software', 'نرم‌افزار', 'Yazılım'],
    ['backlog', 'ready'],
    ['in_development', 'in_review', 'testing'],
    'released',
  ],
  [
    'development',
    ['Development', 'توسعه', 'Geliştirme'],
    ['planned'],
    ['designing', 'in_development', 'in_review'],
    'done',
  ],
  ['kanban', ['Kanban', 'کانبان', 'Kanban'], ['backlog', 'ready'], ['in_progress', 'in_review'], 'done'],
  ['content', ['Content', 'محتوا', 'İçerik'], ['idea'], ['writing', 'in_review', 'approved'], 'published'],
  ['marketing', ['Marketing', 'بازاریابی', 'Pazarlama'], ['idea', 'planned'], ['in_production', 'live'], 'completed'],
  ['audio', ['Audio', 'صوت', 'Ses'], ['planned'], ['recording', 'editing', 'mixing'], 'published'],
  [
    'buy_currency',
    ['Currency purchase', 'خرید ارز', 'Döviz alımı'],
    ['requested'],
    ['quoted', 'approved', 'paid'],
    'received',
  ],
  ['contract', ['Contract', 'قرارداد', 'Sözleşme'], ['draft'], ['in_review', 'negotiating', 'signature'], 'signed'],
  [
    'copywriting',
    ['Copywriting', 'نگارش', 'Metin yazarlığı'],
    ['brief'],
    ['writing', 'in_review', 'revising'],
    'approved',
  ],
  ['deal', ['Deal', 'معامله', 'Anlaşma'], ['lead'], ['contacted', 'proposal', 'negotiating'], 'won'],
  ['delivering', ['Delivery', 'تحویل', 'Teslimat'], ['ordered'], ['packing', 'shipped'], 'delivered'],
  ['employment', ['Hiring', 'استخدام', 'İşe alım'], ['applied'], ['screening', 'interview', 'offer'], 'hired'],
  ['forms', ['Forms', 'فرم‌ها', 'Formlar'], ['new'], ['in_review', 'waiting'], 'answered'],
]

const OPEN_STATUS_COLOR = '#6b7280'
const activeColors = ['#2f6fc4', '#7a5cc8', '#16877f']

export interface StatusTemplate {
  id: string
  name: Names
  statuses: StatusRecord[]
}

/** Statuses that fit some kinds of work, to begin with. Each has its name in all languages until somebody renames it. */
export const BUILTIN_STATUS_TEMPLATES: readonly StatusTemplate[] = sets.map(([id, name, open, active, done]) => {
  const statusOf = (word: Word, group: StatusGroup, color: string, progress: number) => {
    const [name, name_fa, name_tr] = words[word]
    return { value: `${id}_${word}`, name, name_fa, name_tr, group, color, progress }
  }
  const statuses = [
    ...open.map(word => statusOf(word, 'not_started', OPEN_STATUS_COLOR, 0)),
    ...active.map((word, at) =>
      statusOf(word, 'active', activeColors[at]!, Math.round((100 * (at + 1)) / (active.length + 1))),
    ),
    statusOf(done, 'done', DONE_STATUS_COLOR, 100),
  ]
  return { id, name, statuses: statuses.map((status, order) => ({ ...status, order })) }
})

export const localizedStatusTemplateName = ({ name }: StatusTemplate, language: Language) =>
  pickLanguageText(language, ...name)
