/*
 * Turns the raw changes of a record or customer into what a timeline tells: one name for the
 * whole, and rows or contacts for the details. `nameOfChange` picks the name by a fixed order of
 * importance. `nameOfCustomerChange` asks it first and looks at the contacts only if it finds
 * nothing better than `UPDATED`. The functions keep no state and read only what they are given.
 */
import type { Words } from '#common/core/text/words.ts'
import { type CustomerContactPoint, isSameContact } from '#common/crm/customers/records.ts'
import type { CrmField } from '#common/crm/records/fields.ts'
import { type FieldChanges, isTold } from '#common/crm/records/timeline.ts'

/** What people call a change, by what it was. */
export const changeNames = {
  UPDATED: ['Record updated', 'ویرایش پرونده', 'Kayıt güncellendi'],
  ARCHIVE: ['Archive state changed', 'تغییر وضعیت بایگانی', 'Arşivlendi veya geri yüklendi'],
  ASSIGNMENT_CHANGED: ['Owner or team changed', 'تغییر مالک یا تیم', 'Sorumlu veya ekip değişti'],
  ACCESS_CHANGED: ['Access changed', 'تغییر دسترسی', 'Erişim değişti'],
  LEAD_CONVERTED: ['Lead converted', 'تبدیل سرنخ', 'Aday fırsata dönüştü'],
  QUOTE_VERSION_ADDED: ['Quotation version saved', 'ثبت نسخه پیش‌فاکتور', 'Teklif sürümü kaydedildi'],
  QUOTE_ISSUED: ['Quotation issued', 'صدور پیش‌فاکتور', 'Teklif kesinleşti'],
  QUOTE_ACCEPTED: ['Quotation accepted', 'پذیرش پیش‌فاکتور', 'Teklif kabul edildi'],
  QUOTE_DECLINED: ['Quotation declined', 'رد پیش‌فاکتور', 'Teklif reddedildi'],
  QUOTE_EXPIRED: ['Quotation expired', 'انقضای پیش‌فاکتور', 'Teklifin süresi doldu'],
  QUOTE_VOIDED: ['Quotation voided', 'ابطال پیش‌فاکتور', 'Teklif geçersiz kılındı'],
  TICKET_MERGED: ['Ticket merged', 'ادغام درخواست', 'Talep birleştirildi'],
  MERGE_UNDONE: ['Merge undone', 'لغو ادغام', 'Birleştirme geri alındı'],
  IDENTITY_UPDATED: ['Identity updated', 'مشتری به‌روز شد', 'Müşteri güncellendi'],
  CONTACT_ADD: ['Contact method added', 'شماره یا ایمیل افزوده شد', 'İletişim bilgisi eklendi'],
  CONTACT_LABEL: ['Contact label changed', 'نام شماره یا ایمیل تغییر کرد', 'İletişim bilgisinin adı değişti'],
} as const satisfies Readonly<Record<string, Words>>
export type ChangeName = keyof typeof changeNames

/** The one change of several at once that says most. */
export function nameOfChange(changed: FieldChanges): ChangeName {
  // From here on the first match wins, so the order of these checks is the order of importance. A
  // deal archived while its stage moves is told as `ARCHIVE`, not as `UPDATED`.
  const status = changed.status?.to
  if (status === 'CONVERTED') return 'LEAD_CONVERTED'
  // `ISSUED` gives `QUOTE_ISSUED`, which has a name. `WON` gives `QUOTE_WON`, and no change of
  // status gives `QUOTE_undefined`; neither is in `changeNames`, so the checks go on.
  const ofQuote = `QUOTE_${String(status)}`
  if (ofQuote in changeNames) return ofQuote as ChangeName
  // The field is there for both directions: a target means merged, an emptied one means undone.
  if (changed.merged_into) return changed.merged_into.to ? 'TICKET_MERGED' : 'MERGE_UNDONE'
  if (changed.quote_version) return 'QUOTE_VERSION_ADDED'
  if (changed.archived_at) return 'ARCHIVE'
  if (changed.owner_email || changed.team_id) return 'ASSIGNMENT_CHANGED'
  return changed.reader_emails || changed.editor_emails ? 'ACCESS_CHANGED' : 'UPDATED'
}

/** What has become of one way to reach a customer. */
export interface ContactChange {
  contact: CustomerContactPoint
  became: 'added' | 'removed' | 'renamed'
  /** How it was called before. */
  label?: string
}

/**
 * Values of a change are unknown, and null stands for no contacts yet: whatever is not a list
 * counts as an empty one.
 */
const contactsIn = (value: unknown) => (Array.isArray(value) ? (value as CustomerContactPoint[]) : [])

/** Which ways to reach a customer came, went, or are called otherwise. */
export function contactChanges({ contact_points: { from, to } = { from: null, to: null } }: FieldChanges) {
  const [before, now] = [contactsIn(from), contactsIn(to)]
  return [
    ...now.flatMap((contact): ContactChange[] => {
      const old = before.find(each => isSameContact(each, contact))
      if (!old) return [{ contact, became: 'added' }]
      // A missing label and an empty one are the same, so going from one to the other is no
      // change. From no label to "Office" is `renamed`, with `label` undefined.
      return (old.label ?? '') === (contact.label ?? '') ? [] : [{ contact, became: 'renamed', label: old.label }]
    }),
    ...before
      .filter(old => !now.some(each => isSameContact(each, old)))
      .map((contact): ContactChange => ({ contact, became: 'removed' })),
  ]
}

/** The same for a customer, who is no record. */
export function nameOfCustomerChange(changed: FieldChanges): ChangeName {
  const name = nameOfChange(changed)
  if (name !== 'UPDATED') return name
  // The set keeps each sort once: two added contacts still give `added` alone, while one added and
  // one removed leave something in `others`. Without any change of contacts `first` is undefined.
  const [first, ...others] = new Set(contactChanges(changed).map(({ became }) => became))
  const isContactAlone = !others.length && Object.keys(changed).every(field => field === 'contact_points')
  if (isContactAlone && first === 'added') return 'CONTACT_ADD'
  // A contact that was only removed has no name of its own and ends as `IDENTITY_UPDATED`.
  return isContactAlone && first === 'renamed' ? 'CONTACT_LABEL' : 'IDENTITY_UPDATED'
}

export interface ChangeRow {
  field: CrmField
  from: unknown
  to: unknown
}

/** The status of a deal only says again what its stage does, and a currency stands beside its amount. */
const saidBeside: readonly CrmField['type'][] = ['word', 'pipeline', 'currency']

/** What a change has made of what. */
export const rowsOfChange = (fields: readonly CrmField[], changed: FieldChanges) =>
  fields.flatMap((field): ChangeRow[] => {
    const change = changed[field.name]
    // A field that is part of another is left out only if that other one changed as well. When a
    // deal goes from `offer` to `won`, its status gets no row beside the stage; a currency that
    // changes without its amount keeps its own.
    return change && isTold(field) && !(field.partOf && changed[field.partOf] && saidBeside.includes(field.type))
      ? [{ field, ...change }]
      : []
  })
