import { type Language, pickLanguageText } from '#common/core/text/language.ts'
import type { ApprovalState } from '#common/crm/commercial/approval/records.ts'

type Words = readonly [english: string, persian: string, turkish: string]

/** Where the current version of a quotation stands on its way through the house. */
export const QUOTE_APPROVAL_STATES = {
  NOT_REQUIRED: ['No approval required', 'نیازی به تأیید نیست', 'Onay gerekmiyor'],
  NOT_REQUESTED: ['Approval not requested', 'تأیید درخواست نشده', 'Onay istenmedi'],
  PENDING: ['Awaiting internal approval', 'در انتظار تأیید داخلی', 'İç onay bekliyor'],
  APPROVED: ['Internally approved', 'تأیید داخلی شده', 'İçeriden onaylandı'],
  REJECTED: ['Internally rejected', 'رد داخلی شده', 'İçeriden reddedildi'],
  CANCELLED: ['Request cancelled', 'درخواست لغو شده', 'Talep iptal edildi'],
  SUPERSEDED: ['Replaced by a newer review', 'جای خود را به بازبینی تازه‌تر داده', 'Yerini yeni inceleme aldı'],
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
    'قاعده‌های تأیید و بازبین‌های مجاز را بررسی کنید.',
    'Onay kurallarını ve karar verebilecek kişileri gözden geçirin.',
  ],
  REVIEW_CHANGED: [
    'Review and save a new quotation version with current prices and rules.',
    'نسخهٔ تازه‌ای با قیمت‌ها و قاعده‌های کنونی بازبینی و ذخیره کنید.',
    'Güncel fiyat ve kurallarla yeni bir teklif sürümü hazırlayıp kaydedin.',
  ],
  APPROVAL_PENDING: [
    'The current quotation needs internal approval.',
    'پیش‌فاکتور کنونی به تأیید داخلی نیاز دارد.',
    'Güncel teklifin içeriden onaylanması gerekiyor.',
  ],
  APPROVAL_REJECTED: [
    'The current approval request was rejected. Review the quotation before another request.',
    'درخواست تأیید کنونی رد شد. پیش از درخواست دوباره، پیش‌فاکتور را بازبینی کنید.',
    'Güncel onay talebi reddedildi. Yeniden istemeden önce teklifi gözden geçirin.',
  ],
  EXPIRED: [
    'The quotation is past its valid-through date.',
    'مهلت اعتبار پیش‌فاکتور گذشته است.',
    'Teklifin geçerlilik süresi dolmuş.',
  ],
  NOT_DRAFT: [
    'Only a current draft quotation can be issued.',
    'فقط پیش‌نویس کنونی پیش‌فاکتور صادر می‌شود.',
    'Yalnızca güncel taslak teklif kesinleştirilebilir.',
  ],
  SOURCE_UNAVAILABLE: [
    'A required price source is unavailable. Review its current access and configuration.',
    'یک منبع قیمت لازم در دسترس نیست. دسترسی و تنظیم کنونی آن را بررسی کنید.',
    'Gerekli bir fiyat kaynağına ulaşılamıyor. Erişimini ve ayarlarını gözden geçirin.',
  ],
} as const satisfies Record<string, Words>
export type QuoteReadinessReason = keyof typeof QUOTE_READINESS_REASONS

const say = (words: Words, language: Language) => pickLanguageText(language, ...words)
export const approvalStateLabel = (state: QuoteApprovalState, language: Language) =>
  say(QUOTE_APPROVAL_STATES[state], language)
export const readinessReasonLabel = (reason: QuoteReadinessReason, language: Language) =>
  say(QUOTE_READINESS_REASONS[reason], language)
