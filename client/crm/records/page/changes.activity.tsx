import { Fragment } from 'react'
import { useText } from '#client/crm/records/page/copy.ts'
import type { FeatureActivities } from '#client/crm/records/shared/ActivityView.ts'
import {
  type ChangeName,
  type ChangeRow,
  changeNames,
  type ContactChange,
  contactChanges,
  nameOfChange,
  nameOfCustomerChange,
  rowsOfChange,
} from '#client/crm/records/shared/describeActivity.ts'
import { FieldText } from '#client/crm/records/shared/fields/FieldText.tsx'
import { useFields } from '#client/crm/records/shared/fields/useFields.ts'
import { useFieldWords } from '#client/crm/records/shared/fields/useFieldWords.ts'
import { RiridaArchive } from '#client/ui/icons/RiridaArchive.ts'
import { RiridaArrowRight } from '#client/ui/icons/RiridaArrowRight.ts'
import { RiridaGitMerge } from '#client/ui/icons/RiridaGitMerge.ts'
import { RiridaPeople } from '#client/ui/icons/RiridaPeople.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { RiridaReceipt } from '#client/ui/icons/RiridaReceipt.ts'
import { RiridaSprout } from '#client/ui/icons/RiridaSprout.ts'
import type { CrmActivityEvent, FieldChanges } from '#common/crm/records/timeline.ts'

const icons: { [Name in ChangeName]?: typeof RiridaPlus } = {
  ARCHIVE: RiridaArchive,
  ASSIGNMENT_CHANGED: RiridaPeople,
  ACCESS_CHANGED: RiridaPeople,
  LEAD_CONVERTED: RiridaSprout,
  TICKET_MERGED: RiridaGitMerge,
  MERGE_UNDONE: RiridaGitMerge,
  QUOTE_VERSION_ADDED: RiridaReceipt,
  QUOTE_ISSUED: RiridaReceipt,
  QUOTE_ACCEPTED: RiridaReceipt,
  QUOTE_DECLINED: RiridaReceipt,
  QUOTE_EXPIRED: RiridaReceipt,
  QUOTE_VOIDED: RiridaReceipt,
}

/** What it was about: one field stands there at once, and several open. */
function Changes({ event: { kind, record, changed = {} } }: { event: CrmActivityEvent<'CREATED' | 'UPDATED'> }) {
  const t = useText()
  const { titleOf } = useFieldWords()
  const rows = rowsOfChange(useFields(record?.kind ?? 'CUSTOMER'), changed)
  const values = (row: ChangeRow) => <Values {...row} changed={changed} isFirst={kind === 'CREATED'} />
  const contacts = record ? [] : contactChanges(changed)
  if (contacts.length)
    return (
      <>
        {rows.map(row => (
          <Fragment key={row.field.name}>{values(row)}</Fragment>
        ))}
        {contacts.map(change => (
          <Contact key={`${change.contact.kind} ${change.contact.normalized_value}`} {...change} />
        ))}
      </>
    )
  if (rows.length < 2) return rows.map(values)[0]
  return (
    <details>
      <summary>{t('Change details')}</summary>
      <dl>
        {rows.map(row => (
          <div key={row.field.name}>
            <dt>{titleOf(row.field)}</dt>
            <dd>{values(row)}</dd>
          </div>
        ))}
      </dl>
    </details>
  )
}

/** A number or an address of a customer that has come or gone, or is called otherwise. */
function Contact({ contact: { value, label: now }, became, label }: ContactChange) {
  const t = useText()
  return (
    <span className="crm-values">
      {became === 'removed' ? <s dir="ltr">{value}</s> : <bdi dir="ltr">{value}</bdi>}
      {became === 'renamed' && (
        <>
          <bdi>{label || '—'}</bdi>
          <RiridaArrowRight aria-label={t('became')} size={12} className="rtl:-scale-x-100" />
        </>
      )}
      {became !== 'removed' && (now || became === 'renamed') && (
        <bdi className="font-medium text-text">{now || '—'}</bdi>
      )}
    </span>
  )
}

interface ValuesProps extends ChangeRow {
  changed: FieldChanges
  /** Nothing stood there before. */
  isFirst: boolean
}

/** What stood there before, and what stands there now. */
function Values({ field, from, to, changed: { currency }, isFirst }: ValuesProps) {
  const t = useText()
  const { textOf } = useFieldWords()
  const say = (value: unknown, unit: unknown) =>
    field.type === 'customer' || textOf(field, value) ? (
      <FieldText field={field} value={value} currency={typeof unit === 'string' ? unit : undefined} />
    ) : (
      '—'
    )
  return (
    <span className="crm-values">
      {!isFirst && !field.uses.includes('remark') && (
        <>
          <bdi>{say(from, currency?.from)}</bdi>
          <RiridaArrowRight aria-label={t('became')} size={12} className="rtl:-scale-x-100" />
        </>
      )}
      <bdi className="font-medium text-text">{say(to, currency?.to)}</bdi>
    </span>
  )
}

export default {
  follows: ['CrmQuoteVersion'],
  views: {
    CREATED: {
      nameOf: ({ record }) =>
        record
          ? ['Record created', 'ایجاد پرونده', 'Kayıt oluşturuldu']
          : ['Customer created', 'مشتری ایجاد شد', 'Müşteri oluşturuldu'],
      iconOf: () => RiridaPlus,
      Content: Changes,
    },
    UPDATED: {
      nameOf: ({ record, changed }) => changeNames[(record ? nameOfChange : nameOfCustomerChange)(changed)],
      iconOf: ({ changed }) => icons[nameOfChange(changed)],
      Content: Changes,
    },
  },
} satisfies FeatureActivities
