import { useRecords } from '#client/core/data/useRecords.ts'
import { openCustomerEditor } from '#client/crm/customers/shared/openCustomerEditor.ts'
import { useCustomerName } from '#client/crm/records/shared/customerNames.ts'
import { useText } from '#client/crm/records/shared/fields/copy.ts'
import { CommandGroup, CommandItem } from '#client/ui/command/Command.tsx'
import { FoundSelect } from '#client/ui/command/FoundSelect.tsx'
import { useFinding } from '#client/ui/command/useFinding.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { CheckGlyph } from '#client/ui/kit/glyphs.tsx'
import type { CrmCustomerKind } from '#common/crm/customers/records.ts'
import { wayToReach } from '#common/crm/customers/wayToReach.ts'

/** What is known of whoever is added, by what they are. */
export type Newcomer = { [Kind in CrmCustomerKind]: string } & { email?: string; phone?: string | null }

interface CustomerFieldProps {
  /** An id, or an empty text. */
  value: string
  onChange: (id: string) => void
  /** What it is called that none is chosen, where people look for what is there: then they add nobody. */
  none?: string
  /** If not "Customer". */
  label?: string
  /** Those who are archived are there too. */
  withArchived?: boolean
  newcomer?: Newcomer
}

/** So many show at once. */
const SHOWN = 20

/** The customer whom something is about, or one who is added on the way. */
export function CustomerField({ value, onChange, none, label, withArchived, newcomer }: CustomerFieldProps) {
  const t = useText()
  const { text, isOpen, close, select } = useFinding()
  const chosen = useCustomerName(value)
  const query = { canonical_id: null, ...(withArchived ? { erased_at: null } : { archived_at: null }) }
  const found = useRecords(
    'CrmCustomer',
    isOpen ? { query, text, sort: text ? 'name' : '-updated_date', limit: SHOWN } : null,
  )
  function choose(id: string) {
    close()
    onChange(id)
  }
  function add(kind: CrmCustomerKind) {
    const name = select.typed.text.trim() || newcomer?.[kind]
    close()
    openCustomerEditor({ kind, name, email: newcomer?.email, phone: newcomer?.phone, onSaved: ({ id }) => choose(id) })
  }
  return (
    <FoundSelect
      {...select}
      from={found}
      label={label ?? t('Customer')}
      chosen={chosen || (value ? '…' : none)}
      placeholder={t('Choose a customer')}
      words={{ search: t('Search customers'), none: t('No customer fits.') }}
    >
      <CommandGroup>
        {none && !text && (
          <CommandItem value="none" onSelect={() => choose('')}>
            {none}
            {!value && <CheckGlyph className="rd-menu-mark ms-auto" />}
          </CommandItem>
        )}
        {found.records.map(({ id, name, ...customer }) => (
          <CommandItem key={id} value={id} onSelect={() => choose(id)}>
            <span className="grid min-w-0 py-xs">
              <bdi className="truncate">{name}</bdi>
              {/* Two who are called the same are told apart by how they are reached. */}
              {found.records.some(other => other.id !== id && other.name === name) && (
                <bdi dir="ltr" className="max-w-full justify-self-start truncate text-muted">
                  {wayToReach(customer)}
                </bdi>
              )}
            </span>
            {id === value && <CheckGlyph className="rd-menu-mark ms-auto" />}
          </CommandItem>
        ))}
      </CommandGroup>
      {!none && (
        <CommandGroup>
          <CommandItem value="company" onSelect={() => add('COMPANY')}>
            <RiridaPlus size={16} />
            {t('Add a company')}
          </CommandItem>
          <CommandItem value="contact" onSelect={() => add('PERSON')}>
            <RiridaPlus size={16} />
            {t('Add a contact')}
          </CommandItem>
        </CommandGroup>
      )}
    </FoundSelect>
  )
}
