/*
 * Lets somebody search for a customer and hands the chosen id to the caller, who keeps the value.
 * The finding state supplies the search text and whether the list is open, these shape the record
 * query, and its results become the items to choose from.
 */
import { useRecords } from '#client/core/data/useRecords.ts'
import { useText } from '#client/crm/customers/copy.ts'
import { useCustomerName } from '#client/crm/records/shared/customerNames.ts'
import { CommandGroup, CommandItem } from '#client/ui/command/Command.tsx'
import { FoundSelect } from '#client/ui/command/FoundSelect.tsx'
import { useFinding } from '#client/ui/command/useFinding.ts'
import { CheckGlyph } from '#client/ui/kit/glyphs.tsx'
import type { CrmCustomerKind } from '#common/crm/customers/records.ts'

interface FoundCustomerProps {
  label: string
  /** Nobody chooses the customer whom this is about. */
  without: string
  /** Only people, or only companies. */
  kind?: CrmCustomerKind
  value: string
  onChange: (id: string) => void
}

/** Finds another customer who is there already. */
export function FoundCustomer({ label, without, kind, value, onChange }: FoundCustomerProps) {
  const t = useText()
  const { text, isOpen, close, select } = useFinding()
  // The name is looked up apart from the results, so the field can name its choice while the list
  // is closed or shows other customers.
  const chosen = useCustomerName(value)
  // Without a kind the property is left out altogether. The two nulls ask for customers that have
  // neither a canonical_id nor an archived_at.
  const query = { ...(kind && { kind }), canonical_id: null, archived_at: null }
  // No search is asked for until the list is open.
  const found = useRecords('CrmCustomer', isOpen ? { query, text, sort: 'name', limit: 20 } : null)
  function choose(id: string) {
    onChange(id)
    close()
  }
  // An id whose name is not there yet shows '…', so it does not look like an empty choice. The
  // customer in `without` is removed after the limit: if it is among 20 results, 19 are offered.
  return (
    <FoundSelect
      {...select}
      from={found}
      label={label}
      chosen={chosen || (value ? '…' : undefined)}
      placeholder={t('Choose a customer')}
      words={{ search: t('Search customers'), none: t('No customer fits.') }}
    >
      <CommandGroup>
        {found.records
          .filter(({ id }) => id !== without)
          .map(({ id, name, contact_points }) => (
            <CommandItem key={id} value={id} onSelect={() => choose(id)}>
              <bdi className="truncate">{name}</bdi>
              <bdi className="truncate text-muted">{contact_points?.[0]?.value}</bdi>
              {id === value && <CheckGlyph className="rd-menu-mark ms-auto" />}
            </CommandItem>
          ))}
      </CommandGroup>
    </FoundSelect>
  )
}
