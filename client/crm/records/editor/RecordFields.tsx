import type { TypedRecord } from '#client/crm/records/editor/typedRecord.ts'
import { CustomerField, type Newcomer } from '#client/crm/records/shared/fields/CustomerField.tsx'
import { FieldInput } from '#client/crm/records/shared/fields/FieldInput.tsx'
import { LockedFields } from '#client/crm/records/shared/fields/LockedFields.tsx'
import { useStages } from '#client/crm/records/shared/fields/StageField.tsx'
import { useFields } from '#client/crm/records/shared/fields/useFields.ts'
import { MissingSetup } from '#client/crm/records/shared/MissingSetup.tsx'
import { useQueues } from '#client/crm/records/shared/useQueues.ts'
import type { CrmField, FieldType } from '#common/crm/records/fields.ts'
import type { EditedKind } from '#common/crm/records/records.ts'

/** They take a line of their own. */
const wide: readonly FieldType[] = ['textarea', 'money', 'customer', 'contacts']
const isWide = ({ name, type }: CrmField) => name === 'title' || wide.includes(type)

interface RecordFieldsProps {
  kind: EditedKind
  values: TypedRecord
  onChange: (changes: Partial<TypedRecord>) => void
  /** It adds one. */
  isNew?: boolean
  /** A field for which nobody has to ask. */
  without?: keyof TypedRecord
  newcomer?: Newcomer
}

/** What people fill in for a lead, a deal or a ticket. */
export function RecordFields({ kind, values, onChange, isNew, without, newcomer }: RecordFieldsProps) {
  const { pipelines, stage, from: ofPipelines } = useStages(values.stage_id)
  const { queues, from: ofQueues } = useQueues(values.queue_id)
  const places = { LEAD: undefined, DEAL: pipelines, TICKET: queues }[kind]
  const from = kind === 'DEAL' ? ofPipelines : ofQueues
  const isMissing = places?.length === 0 && !from.isLoading

  function isAsked({ name, uses, partOf, options }: CrmField) {
    const value = values[name as keyof TypedRecord]
    if (!uses.includes('typed') || partOf || name === without) return false
    // What has become of a lead that was converted, nobody changes here.
    if (options && value && !options.includes(String(value))) return false
    return name !== 'close_reason' || !!value || (!!stage && stage.category !== 'OPEN')
  }
  const asked = useFields(kind, { isNew }).filter(isAsked)
  const isFirst = ({ name }: CrmField) => name === 'title' || name === 'customer_id'
  const others = isMissing ? [] : asked.filter(field => !isFirst(field))
  return (
    <div className="grid gap-lg md:grid-cols-2">
      {[...asked.filter(isFirst), ...others.filter(field => !isWide(field)), ...others.filter(isWide)].map(field => (
        <div key={field.name} className={isWide(field) ? 'md:col-span-2' : undefined}>
          {field.name === 'customer_id' && newcomer ? (
            <CustomerField
              value={values.customer_id}
              onChange={customer_id => onChange({ customer_id })}
              newcomer={newcomer}
            />
          ) : (
            <FieldInput field={field} values={values} onChange={onChange} />
          )}
        </div>
      ))}
      <LockedFields fields={asked} />
      {isMissing && kind !== 'LEAD' && <MissingSetup kind={kind} from={from} />}
    </div>
  )
}
