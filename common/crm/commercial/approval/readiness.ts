import { type Language, pickLanguageText } from '#common/core/text/language.ts'
import type { ApprovalState } from '#common/crm/commercial/approval/records.ts'

type Words = readonly [english: string, persian: string, turkish: string]

/** Where the current version of a quotation stands on its way through the house. */
export const QUOTE_APPROVAL_STATES = {
  NOT_REQUIRED: ['No approval required', 'نیازی به تأیید نیست', 'Onay gerekmiyor'],
  NOT_REQUESTED: ['Approval not requested', 'تأیید درخواست نشده', 'Onay istenmedi'],
  PENDING: ['Awaiting internal approval', 'در انتظار تأیید همکاران', 'Onay bekliyor'],
  APPROVED: ['Internally approved', 'همکاران تأیید کردند', 'Onaylandı'],
  REJECTED: ['Internally rejected', 'همکاران رد کردند', 'Onaylanmadı'],
  CANCELLED: ['Request cancelled', 'درخواست لغو شده', 'Talep iptal edildi'],
  SUPERSEDED: ['Replaced by a newer review', 'درخواست تازه‌تری جای آن را گرفته', 'Yeniden istendi'],
} as const satisfies Record<ApprovalState | 'NOT_REQUIRED' | 'NOT_REQUESTED', Words>
export type QuoteApprovalState = keyof typeof QUOTE_APPROVAL_STATES

/** Why a quotation cannot be issued yet. */
export const QUOTE_READINESS_REASONS = {
  NO_VERSION: [
    'Save a quotation version first.',
    'ابتدا یک نسخهٔ پیش‌فاکتور ذخیره کنید.',
    'Önce bir teklif sürümü kaydedin.',
  ],
  SETUP_REQUIRED: [
    'Review the configured approval rules and eligible reviewers.',
    'قواعد تأیید را بررسی کنید: چه کسی تصمیم می‌گیرد؟',
    'Onay kurallarını ve kimlerin karar verdiğini kontrol edin.',
  ],
  REVIEW_CHANGED: [
    'Review and save a new quotation version with current prices and rules.',
    'نسخهٔ تازه‌ای با قیمت‌های امروز ذخیره کنید.',
    'Bugünkü fiyatlarla yeni bir sürüm kaydedin.',
  ],
  APPROVAL_PENDING: [
    'The current quotation needs internal approval.',
    'این پیش‌فاکتور به تأیید نیاز دارد.',
    'Teklifin önce onaylanması gerekiyor.',
  ],
  APPROVAL_REJECTED: [
    'The current approval request was rejected. Review the quotation before another request.',
    'تأیید نشد. پیش از درخواست دوباره، پیش‌فاکتور را اصلاح کنید.',
    'Onay verilmedi. Yeniden istemeden önce teklifi düzeltin.',
  ],
  EXPIRED: [
    'The quotation is past its valid-through date.',
    'مهلت اعتبار پیش‌فاکتور گذشته است.',
    'Teklifin süresi dolmuş.',
  ],
  NOT_DRAFT: [
    'Only a current draft quotation can be issued.',
    'فقط پیش‌نویس را می‌توان صادر کرد.',
    'Yalnızca taslak bir teklif kesinleştirilebilir.',
  ],
  SOURCE_UNAVAILABLE: [
    'A required price source is unavailable. Review its current access and configuration.',
    'قیمت یکی از اقلام در دسترس نیست. دفتر قیمت آن را بررسی کنید.',
    'Bir fiyat listesi açılamıyor. Hâlâ var mı ve görebiliyor musunuz, bakın.',
  ],
} as const satisfies Record<string, Words>
export type QuoteReadinessReason = keyof typeof QUOTE_READINESS_REASONS

const say = (words: Words, language: Language) => pickLanguageText(language, ...words)
export const approvalStateLabel = (state: QuoteApprovalState, language: Language) =>
  say(QUOTE_APPROVAL_STATES[state], language)
export const readinessReasonLabel = (reason: QuoteReadinessReason, language: Language) =>
  say(QUOTE_READINESS_REASONS[reason], language)
