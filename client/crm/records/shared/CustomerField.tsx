/*
 * Lets people pick a customer from a searchable list or add one in the customer editor. The parent
 * holds the chosen id; this component keeps only whether the list is open and what has been typed.
 * The typed text, once settled, drives the query. Both a pick and a newly saved customer end in
 * `choose`, which closes the list, empties the text and reports the id.
 */
import { useState } from 'react'
import { useRecord } from '#client/core/data/useRecord.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { openCustomerEditor } from '#client/crm/customers/shared/openCustomerEditor.ts'
import { useText } from '#client/crm/records/editor/copy.ts'
import { CommandGroup, CommandItem } from '#client/ui/command/Command.tsx'
import { SearchSelect } from '#client/ui/command/SearchSelect.tsx'
import { useSettled } from '#client/ui/command/useSettled.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { CheckGlyph } from '#client/ui/kit/glyphs.tsx'
import type { CrmCustomerKind } from '#common/crm/customers/records.ts'

interface CustomerFieldProps {
  /** An id, or an empty text. */
  value: string
  /**
   * Gets an empty text when somebody chooses `none`.
   */
  onChange: (id: string) => void
  /** What it is called that none is chosen, where people look for what is there: then they add nobody. */
  none?: string
  /** What is known of whoever is added, by what they are. */
  newcomer?: { [Kind in CrmCustomerKind]: string } & { email: string }
}

/** So many fit into the list. Others are found by their names. */
const SHOWN = 20

/** The customer whom something is about, or one who is added on the way. */
export function CustomerField({ value, onChange, none, newcomer }: CustomerFieldProps) {
  const t = useText()
  const [isOpen, setIsOpen] = useState(false)
  const [text, setText] = useState('')
  // Trimmed, so that spaces alone count as no search and keep the latest customers on top.
  const wanted = useSettled(text.trim())
  // Read apart from the list, so the name shows even if the chosen customer is not among the 20
  // offered. Until it has arrived, a set value shows as '…'.
  const { record: chosen } = useRecord('CrmCustomer', value)
  const { records } = useRecords(
    'CrmCustomer',
    isOpen
      ? { query: { archived_at: null }, text: wanted, sort: wanted ? 'name' : '-updated_date', limit: SHOWN }
      : null,
  )
  function choose(id: string) {
    setIsOpen(false)
    setText('')
    onChange(id)
  }
  // Closes the list but leaves the typed text alone: `choose` empties it once the editor reports a
  // saved customer.
  function add(kind: CrmCustomerKind) {
    setIsOpen(false)
    // What was typed goes before what is known of the newcomer, and is cut to 200 characters. '
    // Linden ' becomes 'Linden'; three spaces trim to an empty text, so `||` falls through to the
    // newcomer's name for that kind, or to undefined without a newcomer.
    const name = text.trim().slice(0, 200) || newcomer?.[kind]
    openCustomerEditor({ kind, name, email: newcomer?.email, onSaved: ({ id }) => choose(id) })
  }
  return (
    <div>
      <span className="rd-label">{t('Customer')}</span>
      <SearchSelect
        label={t('Customer')}
        shown={
          chosen ? (
            <bdi className="truncate">{chosen.name}</bdi>
          ) : (
            <span className={none ? undefined : 'text-muted'}>{value ? '…' : (none ?? t('Choose a customer'))}</span>
          )
        }
        words={{ search: t('Search customers'), none: t('No customer fits.') }}
        typed={{ text, onChange: setText }}
        isOpen={isOpen}
        onOpenChange={setIsOpen}
      >
        <CommandGroup>
          {none && !wanted && (
            <CommandItem value="none" onSelect={() => choose('')}>
              {none}
              {!value && <CheckGlyph className="rd-menu-mark ms-auto" />}
            </CommandItem>
          )}
          {records.map(({ id, name }) => (
            <CommandItem key={id} value={id} onSelect={() => choose(id)}>
              <bdi className="truncate">{name}</bdi>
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
      </SearchSelect>
    </div>
  )
}
