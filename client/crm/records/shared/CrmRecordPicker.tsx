import { type ReactNode, useState } from 'react'
import { useRecord } from '#client/core/data/useRecord.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/records/shared/copy.ts'
import { useCustomerName } from '#client/crm/records/shared/customerNames.ts'
import { CommandGroup, CommandItem } from '#client/ui/command/Command.tsx'
import { FoundSelect } from '#client/ui/command/FoundSelect.tsx'
import { useFinding } from '#client/ui/command/useFinding.ts'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { CheckGlyph } from '#client/ui/kit/glyphs.tsx'
import type { RecordOf } from '#common/core/records.ts'
import type { PageSearchOf } from '#common/core/search.ts'
import { isTicketOver, recordStatusLabel } from '#common/crm/records/recordLabels.ts'
import { CRM_RECORD_KINDS, type CrmRecordKind } from '#common/crm/records/records.ts'

const names = { LEAD: 'Leads', DEAL: 'Deals', TICKET: 'Tickets', QUOTE: 'Quotations' } as const

interface CrmRecordPickerProps {
  /** The id of the record, or an empty text. */
  value: string
  onChange: (id: string) => void
  /** What people choose from. Of several kinds they choose one first. */
  kinds?: readonly CrmRecordKind[]
  /** Records that are not offered, such as the one from which somebody looks for another. */
  except?: string | readonly (string | null | undefined)[]
  /** What all that are offered hold. */
  query?: PageSearchOf<'CrmRecord'>['query']
  recordLabel?: string
  searchLabel?: string
  placeholder?: string
  /** Stands below the chosen record, as it is now. */
  children?: (record: RecordOf<'CrmRecord'>) => ReactNode
}

/** So many show at once. */
const SHOWN = 20

/**
 * Asks for a lead, deal, ticket or quotation that is there, among those that the person may read and that are not archived:
 *
 *     <CrmRecordPicker kinds={['TICKET']} value={id} onChange={setId}>
 *       {ticket => <Button onClick={() => link(ticket)}>…
 */
export function CrmRecordPicker({
  value,
  onChange,
  kinds = CRM_RECORD_KINDS,
  except,
  query,
  recordLabel,
  searchLabel,
  placeholder,
  children,
}: CrmRecordPickerProps) {
  const t = useText()
  const { record, known: chosen } = useRecord('CrmRecord', value)
  const [wantedKind, setWantedKind] = useState<CrmRecordKind>()
  const kind = wantedKind ?? chosen?.kind ?? kinds[0]!
  const { text, isOpen, close, select } = useFinding()
  const found = useRecords(
    'CrmRecord',
    isOpen
      ? {
          query: { kind, archived_at: null, ...query },
          text,
          sort: text ? 'title' : '-updated_date',
          limit: SHOWN,
          projection: 'row',
        }
      : null,
  )
  function choose(id: string) {
    close()
    onChange(id)
  }
  return (
    <>
      {kinds.length > 1 && (
        <ChoiceField
          label={t('Original record type')}
          value={kind}
          onChange={next => {
            setWantedKind(next)
            choose('')
          }}
          options={kinds.map(each => [each, t(names[each])])}
        />
      )}
      <FoundSelect
        {...select}
        from={found}
        label={recordLabel ?? t('Original record')}
        chosen={chosen?.title}
        placeholder={placeholder ?? t('Choose an original record')}
        words={{ search: searchLabel ?? t('Search records'), none: t('No matching records.') }}
      >
        <CommandGroup>
          {found.records
            .filter(({ id }) => ![except].flat().includes(id))
            .map(record => (
              <OfferedRecord key={record.id} record={record} isChosen={record.id === value} onChoose={choose} />
            ))}
        </CommandGroup>
      </FoundSelect>
      {record && children?.(record)}
    </>
  )
}

interface OfferedRecordProps {
  record: RecordOf<'CrmRecord'>
  isChosen: boolean
  onChoose: (id: string) => void
}

/** Many have the same title: the customer tells them apart. */
function OfferedRecord({ record: { id, title, customer_id, status }, isChosen, onChoose }: OfferedRecordProps) {
  const { language } = useLanguage()
  const customer = useCustomerName(customer_id)
  return (
    <CommandItem value={id} onSelect={() => onChoose(id)}>
      <bdi className="truncate">{title}</bdi>
      {isTicketOver(status) && <span className="flex-none text-muted">{recordStatusLabel(status, language)}</span>}
      <span className="ms-auto max-w-1/2 flex-none truncate text-muted">
        <bdi className="block truncate">{customer}</bdi>
      </span>
      {isChosen && <CheckGlyph className="rd-menu-mark" />}
    </CommandItem>
  )
}
