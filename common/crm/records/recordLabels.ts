import { type Language, pickLanguageText } from '#common/core/text/language.ts'
import type { QuotationTaxBasis } from '#common/crm/commercial/records.ts'
import type { CrmCustomerKind } from '#common/crm/customers/records.ts'
import type { CrmRecordKind } from '#common/crm/records/records.ts'

type Labels = readonly [english: string, persian: string, turkish: string]

const recordKindLabels: Readonly<Record<CrmRecordKind, Labels>> = {
  LEAD: ['Lead', 'سرنخ', 'Aday'],
  DEAL: ['Deal', 'فرصت فروش', 'Fırsat'],
  TICKET: ['Ticket', 'درخواست پشتیبانی', 'Destek talebi'],
  QUOTE: ['Quotation', 'پیش‌فاکتور', 'Teklif'],
}

/** What people choose from. A lead is converted only by its conversion, and nobody voids a quotation by hand. */
export const LEAD_STATUSES = ['NEW', 'CONTACTED', 'QUALIFIED', 'DISQUALIFIED'] as const
export const TICKET_STATUSES = [
  'OPEN',
  'IN_PROGRESS',
  'WAITING_CUSTOMER',
  'WAITING_INTERNAL',
  'RESOLVED',
  'CLOSED',
] as const
export const QUOTATION_STATUSES = ['DRAFT', 'ISSUED', 'ACCEPTED', 'DECLINED', 'EXPIRED'] as const
export const DEAL_CATEGORIES = ['OPEN', 'WON', 'LOST'] as const
export const RECORD_PRIORITIES = ['LOW', 'NORMAL', 'HIGH', 'URGENT'] as const

/** How sure people are of an open deal. Without a choice it stands in the pipeline. */
export const FORECAST_CATEGORIES = ['PIPELINE', 'BEST_CASE', 'COMMIT', 'OMITTED'] as const
/** Deals that are won count as closed. */
export type ForecastCategory = (typeof FORECAST_CATEGORIES)[number] | 'CLOSED'

export type DealCategory = (typeof DEAL_CATEGORIES)[number]
export type RecordPriority = (typeof RECORD_PRIORITIES)[number]
export type RecordStatus =
  | (typeof LEAD_STATUSES)[number]
  | 'CONVERTED'
  | (typeof TICKET_STATUSES)[number]
  | (typeof QUOTATION_STATUSES)[number]
  | 'VOIDED'
  | DealCategory

/** Whether somebody still works on records with this status, or how that has ended: as it should, or in vain. */
const ends: Readonly<Record<RecordStatus, 'OPEN' | 'DONE' | 'LOST'>> = {
  NEW: 'OPEN',
  CONTACTED: 'OPEN',
  QUALIFIED: 'OPEN',
  CONVERTED: 'DONE',
  DISQUALIFIED: 'LOST',
  OPEN: 'OPEN',
  IN_PROGRESS: 'OPEN',
  WAITING_CUSTOMER: 'OPEN',
  WAITING_INTERNAL: 'OPEN',
  RESOLVED: 'DONE',
  CLOSED: 'DONE',
  DRAFT: 'OPEN',
  ISSUED: 'OPEN',
  ACCEPTED: 'DONE',
  DECLINED: 'LOST',
  EXPIRED: 'LOST',
  VOIDED: 'LOST',
  WON: 'DONE',
  LOST: 'LOST',
}
/** Nobody works on the record any more. */
export const isOver = (status: RecordStatus) => ends[status] !== 'OPEN'
export const isLost = (status: RecordStatus) => ends[status] === 'LOST'
export const OVER_STATUSES = (Object.keys(ends) as RecordStatus[]).filter(isOver)

export const isLeadOpen = ({ kind, status }: { kind: string; status: RecordStatus }) =>
  kind === 'LEAD' && !isOver(status)
export const isTicketOver = (status: unknown) => TICKET_STATUSES.some(each => each === status && isOver(each))

const statusLabels: Readonly<Record<RecordStatus | RecordPriority | CrmCustomerKind | ForecastCategory, Labels>> = {
  PERSON: ['Person', 'شخص', 'Kişi'],
  COMPANY: ['Company', 'شرکت', 'Şirket'],
  NEW: ['New', 'جدید', 'Yeni'],
  CONTACTED: ['Contacted', 'تماس گرفته شده', 'İletişime geçildi'],
  QUALIFIED: ['Qualified', 'تأیید شده', 'Nitelikli'],
  DISQUALIFIED: ['Disqualified', 'رد شده', 'Elendi'],
  CONVERTED: ['Converted', 'تبدیل شده', 'Dönüştürüldü'],
  OPEN: ['Open', 'باز', 'Açık'],
  IN_PROGRESS: ['In progress', 'در حال انجام', 'Devam ediyor'],
  WAITING_CUSTOMER: ['Waiting for customer', 'منتظر مشتری', 'Müşteri bekleniyor'],
  WAITING_INTERNAL: ['Waiting for team', 'منتظر تیم', 'Ekip bekleniyor'],
  RESOLVED: ['Resolved', 'حل شده', 'Çözüldü'],
  CLOSED: ['Closed', 'بسته شده', 'Kapandı'],
  LOW: ['Low', 'کم', 'Düşük'],
  NORMAL: ['Normal', 'عادی', 'Normal'],
  HIGH: ['High', 'زیاد', 'Yüksek'],
  URGENT: ['Urgent', 'فوری', 'Acil'],
  VOIDED: ['Voided', 'باطل‌شده', 'Geçersiz'],
  DRAFT: ['Draft', 'پیش‌نویس', 'Taslak'],
  ISSUED: ['Issued', 'صادر شده', 'Kesinleşti'],
  ACCEPTED: ['Accepted', 'پذیرفته شده', 'Kabul edildi'],
  DECLINED: ['Declined', 'رد شده', 'Reddedildi'],
  EXPIRED: ['Expired', 'منقضی', 'Süresi doldu'],
  WON: ['Won', 'موفق', 'Kazanıldı'],
  LOST: ['Lost', 'ناموفق', 'Kaybedildi'],
  PIPELINE: ['Pipeline', 'در جریان', 'Açık'],
  BEST_CASE: ['Best case', 'خوش‌بینانه', 'Olabilir'],
  COMMIT: ['Commit', 'قطعی', 'Kesin gibi'],
  OMITTED: ['Omitted', 'کنار گذاشته', 'Sayılmasın'],
}

/** What people read for a status, a priority, the category of a deal or a sort of customer. What has no name yet is shown as it is. */
export const recordStatusLabel = (value: string, language: Language) =>
  Object.hasOwn(statusLabels, value) ? pickLanguageText(language, ...statusLabels[value as RecordStatus]) : value

export const recordKindLabel = (kind: CrmRecordKind, language: Language) =>
  pickLanguageText(language, ...recordKindLabels[kind])

/** From what the tax of a quotation is taken. */
const taxBasisLabels: Readonly<Record<QuotationTaxBasis, Labels>> = {
  DISCOUNTED_NET: ['After all discounts', 'پس از همه تخفیف‌ها', 'Tüm indirimlerden sonra'],
  ITEM_NET: [
    'After item discount, before document discount',
    'پس از تخفیف قلم، پیش از تخفیف سند',
    'Kalem indiriminden sonra, teklif indiriminden önce',
  ],
  GROSS: ['Before discounts', 'پیش از تخفیف‌ها', 'İndirimlerden önce'],
  EXEMPT: ['Exempt', 'معاف', 'Muaf'],
}
export const taxBasisLabel = (value: string, language: Language) =>
  Object.hasOwn(taxBasisLabels, value)
    ? pickLanguageText(language, ...taxBasisLabels[value as QuotationTaxBasis])
    : value
