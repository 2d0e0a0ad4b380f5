import type { RecordOf } from '#common/core/records.ts'
import { type Language, pickLanguageText } from '#common/core/text/language.ts'
import { CUSTOMER_KINDS } from '#common/crm/customers/records.ts'
import type { PropertySchema } from '#common/crm/properties/records.ts'
import {
  DEAL_CATEGORIES,
  FORECAST_CATEGORIES,
  LEAD_STATUSES,
  QUOTATION_STATUSES,
  RECORD_PRIORITIES,
  TICKET_STATUSES,
} from '#common/crm/records/recordLabels.ts'
import { CRM_RECORD_KINDS, type CrmRecordKind } from '#common/crm/records/records.ts'

/** What has fields: customers, and each kind of record. */
export type FieldKind = 'CUSTOMER' | CrmRecordKind

/** What a field holds. `FieldText` and `FieldInput` know how people read and write each type, and the server how it is checked. */
export type FieldType =
  | 'text'
  /** Several lines. */
  | 'textarea'
  /** One of the words in recordLabels.ts, such as a status. */
  | 'word'
  | 'number'
  /** An exact amount. Its currency is a field of its own, and `partOf` this one. */
  | 'money'
  | 'currency'
  | 'day'
  | 'instant'
  /** Whether something is so. The record may hold since when. */
  | 'flag'
  /** The address of a colleague. */
  | 'person'
  | 'team'
  | 'customer'
  | 'pipeline'
  | 'stage'
  | 'queue'
  | 'lifecycle'
  | 'territory'
  /** The ways to reach a customer. */
  | 'contacts'
  // Only what a workspace has defined itself holds these.
  | 'email'
  | 'phone'
  | 'website'
  /** One of the texts that its property lists, or several. */
  | 'choice'
  | 'choices'
  /** An amount with a currency of its own. */
  | 'price'
  /** A spot on the map. */
  | 'place'
  /** A colleague, a task, a document, or something else of the CRM. */
  | 'reference'
  | 'image'
  /** A number that follows from others. */
  | 'formula'

export type FieldUse =
  /** People fill it in. All else follows from what they do. */
  | 'typed'
  /** They say it too, in a form of its own. */
  | 'assigned'
  /** It says why others have changed: what stood there before was about something else. */
  | 'remark'
  /** Nothing of the kind is without it. */
  | 'required'
  /** Lists can be narrowed to one of its values. */
  | 'filter'
  /** Figures can be told apart by its values, or limited to some of its days. */
  | 'figures'
  /** Lists of very many records are sorted and counted by it: a migration has to name it too, see `listed` of `f.record`. */
  | 'listed'
  /** It is kept who has changed it, when, and what stood there before. */
  | 'history'

/** A field of a customer or a record, as screens, lists, conditions, imports and exports know it. */
export interface CrmField {
  /** The name under which the record holds it. */
  name: string
  title: readonly [english: string, persian: string, turkish: string]
  type: FieldType
  uses: readonly FieldUse[]
  /** The field to which it belongs, as a currency to its amount. Both are shown, filled in and hidden together. */
  partOf?: string
  /** What people choose from. */
  options?: readonly string[]
  /** Other words that it can hold, though nobody chooses them: they follow from something else. */
  others?: readonly string[]
  /** What somebody could write there. */
  example?: CrmField['title']
  /** What a new record holds, unless somebody says otherwise. */
  begins?: string
  /** So many letters, if not as many as others of its type. */
  most?: number
  /** The least and the most that a number can be. */
  range?: readonly [least?: number, most?: number]
  /** What its column in lists is called, where it has one. */
  column?: string
  /** Of one that the workspace has defined: what that says. Its values are no part of the record: see `readOwnValues`. */
  own?: { id: string; version: number; schema: PropertySchema }
  /** Whoever looks sees it, and may not change it. */
  isLocked?: boolean
}

/** So many letters a text can have. */
export const mostLetters = ({ type, most }: Pick<CrmField, 'type' | 'most'>) =>
  most ?? (type === 'textarea' || type === 'website' ? 2000 : 200)

const records = CRM_RECORD_KINDS
/** All that has fields. */
export const FIELD_KINDS = ['CUSTOMER', ...records] as const
const status = { name: 'status', title: ['Status', 'وضعیت', 'Durum'], type: 'word' } as const
const amount = { name: 'amount', title: ['Amount', 'مبلغ', 'Tutar'], type: 'money', column: 'amount' } as const
const currency = {
  name: 'currency',
  title: ['Currency', 'واحد پول', 'Para birimi'],
  type: 'currency',
  partOf: 'amount',
} as const

/**
 * What customers and records of the CRM hold, in the order in which people read it. A new field stands here, and with its type in
 * records.ts: forms, lists, filters, timelines and figures follow. They ask `fieldsOf`, never this table.
 */
const table = [
  {
    name: 'title',
    title: ['Title', 'عنوان', 'Başlık'],
    type: 'text',
    kinds: records,
    uses: ['typed', 'required', 'listed', 'history'],
    column: 'title',
  },
  {
    name: 'name',
    title: ['Name', 'نام', 'Ad'],
    type: 'text',
    kinds: ['CUSTOMER'],
    uses: ['typed', 'required', 'history'],
  },
  {
    name: 'kind',
    title: ['Kind', 'نوع', 'Tür'],
    type: 'word',
    kinds: ['CUSTOMER'],
    uses: ['typed', 'required', 'history'],
    options: CUSTOMER_KINDS,
    begins: 'PERSON',
  },
  {
    name: 'contact_points',
    title: ['Contact ways', 'راه‌های تماس', 'İletişim bilgileri'],
    type: 'contacts',
    kinds: ['CUSTOMER'],
    uses: ['typed', 'history'],
  },
  {
    name: 'lifecycle_id',
    title: ['Lifecycle', 'مرحلهٔ مشتری', 'Müşteri aşaması'],
    type: 'lifecycle',
    kinds: ['CUSTOMER'],
    uses: ['assigned', 'filter', 'history'],
  },
  {
    name: 'territory_id',
    title: ['Territory', 'منطقه', 'Bölge'],
    type: 'territory',
    kinds: ['CUSTOMER'],
    uses: ['assigned', 'filter', 'history'],
  },
  {
    name: 'territory_owner_email',
    title: ['Responsible colleague', 'همکار مسئول', 'Sorumlu iş arkadaşı'],
    type: 'person',
    kinds: ['CUSTOMER'],
    uses: ['assigned', 'filter', 'history'],
    partOf: 'territory_id',
  },
  {
    name: 'territory_team_id',
    title: ['Responsible team', 'تیم مسئول', 'Sorumlu ekip'],
    type: 'team',
    kinds: ['CUSTOMER'],
    uses: ['assigned', 'filter', 'history'],
    partOf: 'territory_id',
  },
  {
    name: 'territory_starts_on',
    title: ['Territory from', 'منطقه از', 'Bölge başlangıcı'],
    type: 'day',
    kinds: ['CUSTOMER'],
    uses: ['assigned', 'history'],
    partOf: 'territory_id',
  },
  {
    name: 'territory_ends_on',
    title: ['Territory until', 'منطقه تا', 'Bölge bitişi'],
    type: 'day',
    kinds: ['CUSTOMER'],
    uses: ['assigned', 'history'],
    partOf: 'territory_id',
  },
  {
    name: 'assignment_reason',
    title: ['Reason for change', 'دلیل تغییر', 'Değişiklik nedeni'],
    type: 'text',
    kinds: ['CUSTOMER'],
    uses: ['remark', 'history'],
    partOf: 'territory_id',
    most: 4000,
  },
  {
    name: 'customer_id',
    title: ['Customer', 'مشتری', 'Müşteri'],
    type: 'customer',
    kinds: records,
    uses: ['typed', 'required', 'listed', 'history'],
    column: 'customer',
  },
  {
    ...status,
    kinds: ['LEAD'],
    uses: ['typed', 'required', 'filter', 'figures', 'listed', 'history'],
    column: 'status',
    options: LEAD_STATUSES,
    others: ['CONVERTED'],
    begins: 'NEW',
  },
  {
    ...status,
    kinds: ['TICKET'],
    uses: ['typed', 'required', 'filter', 'figures', 'listed', 'history'],
    column: 'status',
    options: TICKET_STATUSES,
    begins: 'OPEN',
  },
  {
    ...status,
    kinds: ['QUOTE'],
    uses: ['required', 'filter', 'figures', 'listed', 'history'],
    column: 'status',
    options: QUOTATION_STATUSES,
    others: ['VOIDED'],
  },
  {
    ...status,
    kinds: ['DEAL'],
    uses: ['required', 'filter', 'figures', 'listed', 'history'],
    options: DEAL_CATEGORIES,
    partOf: 'stage_id',
  },
  {
    name: 'stage_id',
    title: ['Stage', 'مرحله', 'Aşama'],
    type: 'stage',
    kinds: ['DEAL'],
    uses: ['typed', 'required', 'filter', 'figures', 'history'],
    column: 'status',
  },
  {
    name: 'pipeline_id',
    title: ['Sales pipeline', 'مسیر فروش', 'Satış süreci'],
    type: 'pipeline',
    kinds: ['DEAL'],
    uses: ['filter', 'listed', 'history'],
    partOf: 'stage_id',
  },
  {
    ...amount,
    kinds: ['DEAL'],
    uses: ['typed', 'listed', 'history'],
    begins: '0',
  },
  {
    ...amount,
    kinds: ['QUOTE'],
    uses: ['listed', 'history'],
  },
  {
    ...currency,
    kinds: ['DEAL'],
    uses: ['typed', 'filter', 'figures', 'listed', 'history'],
    begins: 'IRR',
  },
  {
    ...currency,
    kinds: ['QUOTE'],
    uses: ['filter', 'figures', 'listed', 'history'],
  },
  {
    name: 'expected_close',
    title: ['Expected close', 'موعد بسته شدن', 'Tahmini kapanış'],
    type: 'day',
    kinds: ['DEAL'],
    uses: ['typed', 'figures', 'listed', 'history'],
    column: 'expectedClose',
  },
  {
    name: 'forecast_category',
    title: ['Forecast category', 'دستهٔ پیش‌بینی', 'Ne kadar kesin'],
    type: 'word',
    kinds: ['DEAL'],
    uses: ['assigned', 'history'],
    options: FORECAST_CATEGORIES,
  },
  {
    name: 'priority',
    title: ['Priority', 'اولویت', 'Öncelik'],
    type: 'word',
    kinds: ['TICKET'],
    uses: ['typed', 'filter', 'figures', 'listed', 'history'],
    options: RECORD_PRIORITIES,
    begins: 'NORMAL',
  },
  {
    name: 'queue_id',
    title: ['Queue', 'صف', 'Kuyruk'],
    type: 'queue',
    kinds: ['TICKET'],
    uses: ['typed', 'required', 'filter', 'figures', 'listed', 'history'],
  },
  {
    name: 'source',
    title: ['Source', 'منبع', 'Kaynak'],
    type: 'text',
    kinds: ['LEAD'],
    uses: ['typed', 'history'],
    example: ['Such as a fair or a recommendation', 'مانند نمایشگاه یا معرفی', 'Örneğin fuar ya da tavsiye'],
  },
  {
    name: 'qualification',
    title: ['Qualification', 'ارزیابی سرنخ', 'Değerlendirme'],
    type: 'textarea',
    kinds: ['LEAD'],
    uses: ['typed', 'history'],
  },
  {
    name: 'description',
    title: ['Description', 'توضیحات', 'Açıklama'],
    type: 'textarea',
    kinds: ['TICKET'],
    uses: ['typed', 'history'],
    most: 20_000,
  },
  {
    name: 'close_reason',
    title: ['Close reason', 'دلیل بسته شدن', 'Kapanış nedeni'],
    type: 'textarea',
    kinds: ['DEAL'],
    uses: ['typed', 'history'],
  },
  {
    name: 'owner_email',
    title: ['Owner', 'مالک', 'Sorumlu'],
    type: 'person',
    kinds: FIELD_KINDS,
    uses: ['required', 'listed', 'history'],
    column: 'owner',
  },
  {
    name: 'team_id',
    title: ['Team', 'تیم', 'Ekip'],
    type: 'team',
    kinds: records,
    uses: ['filter', 'listed', 'history'],
  },
  {
    name: 'valid_until',
    title: ['Valid through', 'معتبر تا', 'Son geçerlilik günü'],
    type: 'day',
    kinds: ['QUOTE'],
    uses: ['history'],
  },
  {
    name: 'official_number',
    title: ['Official number', 'شمارهٔ رسمی', 'Resmî numara'],
    type: 'text',
    kinds: ['QUOTE'],
    uses: ['history'],
  },
  {
    name: 'quote_version',
    title: ['Version', 'نسخه', 'Sürüm'],
    type: 'number',
    kinds: ['QUOTE'],
    uses: ['history'],
  },
  {
    name: 'archived_at',
    title: ['Archived', 'بایگانی', 'Arşiv'],
    type: 'flag',
    kinds: FIELD_KINDS,
    uses: ['listed', 'history'],
  },
  {
    name: 'created_date',
    title: ['Created', 'تاریخ ایجاد', 'Oluşturulma'],
    type: 'instant',
    kinds: FIELD_KINDS,
    uses: ['figures'],
  },
  {
    name: 'updated_date',
    title: ['Updated', 'به‌روز شده', 'Güncelleme'],
    type: 'instant',
    kinds: FIELD_KINDS,
    uses: [],
    column: 'updatedAt',
  },
] as const satisfies readonly (CrmField & {
  name: keyof (RecordOf<'CrmRecord'> & RecordOf<'CrmCustomer'>)
  kinds: readonly FieldKind[]
})[]

/** The names of all fields of a kind that have some use: `FieldName<'DEAL', 'typed'>`. */
export type FieldName<
  Of extends FieldKind = CrmRecordKind,
  Use extends FieldUse = never,
  Row = (typeof table)[number],
> = Row extends { name: infer Name; kinds: readonly (infer Kinds)[]; uses: readonly (infer Uses)[] }
  ? [Extract<Kinds, Of>] extends [never]
    ? never
    : [Use] extends [Uses]
      ? Name
      : never
  : never

interface Around {
  /** The fields that a workspace has defined itself. */
  own?: readonly CrmField[]
  /** The names of those that somebody may not see. */
  hidden?: readonly string[]
  /** And of those that they may not change. */
  locked?: readonly string[]
}

const byKind = new Map<FieldKind, readonly CrmField[]>(
  FIELD_KINDS.map(kind => [kind, table.filter(({ kinds }) => kinds.some(each => each === kind))]),
)

/**
 * The fields of customers, or of records of a kind, without those that are hidden from whoever looks. Screens ask `useFields`.
 */
export function fieldsOf(kind: FieldKind, { own, hidden, locked }: Around = {}): readonly CrmField[] {
  const fields = own ? [...byKind.get(kind)!, ...own] : byKind.get(kind)!
  if (!hidden?.length && !locked?.length) return fields
  const isIn = (names: readonly string[] = [], { name, partOf = name }: CrmField) =>
    names.includes(name) || names.includes(partOf)
  return fields.flatMap(field => {
    if (isIn(hidden, field)) return []
    return isIn(locked, field) ? { ...field, isLocked: true } : field
  })
}

/** The names of all fields of these kinds that have some use. */
export const namesOf = <Use extends FieldUse, Of extends FieldKind = CrmRecordKind>(
  use: Use,
  kinds = records as readonly FieldKind[] as readonly Of[],
) =>
  [
    ...new Set(kinds.flatMap(kind => fieldsOf(kind).flatMap(({ name, uses }) => (uses.includes(use) ? name : [])))),
  ] as FieldName<Of, Use>[]

/** Holds a plain day, and no instant. */
export const isDayField = (kind: FieldKind, name: string) =>
  fieldsOf(kind).some(field => field.name === name && field.type === 'day')

/** What a record holds where nobody has filled this in. In forms it is always an empty text. */
export const emptyOf = ({ type }: CrmField) => (type === 'text' || type === 'textarea' ? '' : null)

export const fieldTitle = ({ title }: CrmField, language: Language) => pickLanguageText(language, ...title)

const sorted: readonly FieldType[] = ['text', 'number', 'money', 'day', 'instant', 'person']
/** Lists can be sorted by its column. All others hold an id or a word, whose order says nothing. */
export const isSorted = ({ type, own }: CrmField) => !own && sorted.includes(type)
