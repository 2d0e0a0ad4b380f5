import { type ReactNode, useState } from 'react'
import { useRecord } from '#client/core/data/useRecord.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { crmErrorMessage } from '#client/crm/foundation/shared/requests/crmErrorMessage.ts'
import { useText } from '#client/crm/records/shared/copy.ts'
import { useCustomerName } from '#client/crm/records/shared/customerNames.ts'
import { CommandGroup, CommandItem } from '#client/ui/command/Command.tsx'
import { SearchSelect } from '#client/ui/command/SearchSelect.tsx'
import { useSettled } from '#client/ui/command/useSettled.ts'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { CheckGlyph } from '#client/ui/kit/glyphs.tsx'
import type { RecordOf } from '#common/core/records.ts'
import type { PageSearchOf } from '#common/core/search.ts'
import { CRM_RECORD_KINDS, type CrmRecordKind } from '#common/crm/records/records.ts'

const names = { LEAD: 'Leads', DEAL: 'Deals', TICKET: 'Tickets', QUOTE: 'Quotations' } as const

interface CrmRecordPickerProps {
  /** The id of the record, or an empty text. */
  value: string
  onChange: (id: string) => void
  /** What people choose from. Of several kinds they choose one first. */
  kinds?: readonly CrmRecordKind[]
  /** A record that is not offered, such as the one from which somebody looks for another. */
  except?: string
  /** What all that are offered hold. */
  query?: PageSearchOf<'CrmRecord'>['query']
  recordLabel?: string
  searchLabel?: string
  placeholder?: string
  /** Stands below the chosen record, as it is now. */
  children?: (record: RecordOf<'CrmRecord'>) => ReactNode
}

/** So many show at once. Others come with the next page, or are found by their titles. */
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
  const label = recordLabel ?? t('Original record')
  const { record: chosen } = useRecord('CrmRecord', value)
  const [wantedKind, setWantedKind] = useState<CrmRecordKind>()
  const kind = wantedKind ?? chosen?.kind ?? kinds[0]!
  const [isOpen, setIsOpen] = useState(false)
  const [text, setText] = useState('')
  const wanted = useSettled(text.trim())
  const { records, hasMore, isLoading, error, loadMore, reload } = useRecords(
    'CrmRecord',
    isOpen
      ? {
          query: { kind, archived_at: null, ...query },
          text: wanted,
          sort: wanted ? 'title' : '-updated_date',
          limit: SHOWN,
          projection: 'row',
        }
      : null,
  )
  const offered = records.filter(({ id }) => id !== except)
  function choose(id: string) {
    setIsOpen(false)
    setText('')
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
      <div>
        <span className="rd-label">{label}</span>
        <SearchSelect
          label={label}
          shown={
            chosen ? (
              <bdi className="truncate">{chosen.title}</bdi>
            ) : (
              <span className="text-muted">{placeholder ?? t('Choose an original record')}</span>
            )
          }
          words={{
            search: searchLabel ?? t('Search records'),
            none: isLoading ? '' : t('No matching records.'),
          }}
          typed={{ text, onChange: typed => setText(typed.slice(0, 120)) }}
          isOpen={isOpen}
          onOpenChange={setIsOpen}
        >
          {!!error && (
            <CommandGroup heading={crmErrorMessage(error)}>
              <CommandItem value="again" onSelect={reload}>
                {t('Try again')}
              </CommandItem>
            </CommandGroup>
          )}
          <CommandGroup>
            {offered.map(record => (
              <OfferedRecord key={record.id} record={record} isChosen={record.id === value} onChoose={choose} />
            ))}
            {hasMore && (
              <CommandItem value="more" disabled={isLoading} onSelect={loadMore}>
                <span className="text-muted">{t('Next records')}</span>
              </CommandItem>
            )}
          </CommandGroup>
        </SearchSelect>
      </div>
      {chosen && children?.(chosen)}
    </>
  )
}

interface OfferedRecordProps {
  record: RecordOf<'CrmRecord'>
  isChosen: boolean
  onChoose: (id: string) => void
}

/** Many have the same title: the customer tells them apart. */
function OfferedRecord({ record: { id, title, customer_id }, isChosen, onChoose }: OfferedRecordProps) {
  const customer = useCustomerName(customer_id)
  return (
    <CommandItem value={id} onSelect={() => onChoose(id)}>
      <bdi className="truncate">{title}</bdi>
      <bdi className="ms-auto max-w-1/2 flex-none truncate text-muted">{customer}</bdi>
      {isChosen && <CheckGlyph className="rd-menu-mark" />}
    </CommandItem>
  )
}
