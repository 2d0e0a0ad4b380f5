/*
 * Lets people search for a record of an accounting system and hands back its id. The parent holds
 * the choice: value comes in, onChange reports a new one, and only the search text and the open
 * state live here, in useFinding. One read finds the name of the chosen record, another lists what
 * matches while the field is open.
 */
import { useRecord } from '#client/core/data/useRecord.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { AccountingAmount } from '#client/crm/accounting/AccountingAmount.tsx'
import { nameOfResource } from '#client/crm/accounting/AccountingResourceFacts.tsx'
import { useText } from '#client/crm/accounting/copy.ts'
import { CommandGroup, CommandItem } from '#client/ui/command/Command.tsx'
import { FoundSelect } from '#client/ui/command/FoundSelect.tsx'
import { useFinding } from '#client/ui/command/useFinding.ts'
import type { SearchOf } from '#common/core/search.ts'

interface ResourceFieldProps {
  label: string
  /** Among which of the accounting system. */
  query: NonNullable<SearchOf<'CrmAccountingResource'>['query']>
  /** An id, or an empty text. */
  value: string
  /**
   * Called when an item is picked. The parent has to pass the id back as value, or the field goes
   * on showing the earlier choice.
   */
  onChange: (id: string) => void
}

/** An account, invoice or payment of an accounting system. */
export function ResourceField({ label, query, value, onChange }: ResourceFieldProps) {
  const t = useText()
  const { text, isOpen, close, select } = useFinding()
  // Read by its own id, because the chosen record need not be among the twenty that were found.
  const { record: chosen } = useRecord('CrmAccountingResource', value)
  // Nothing is searched while the field is closed. Accounts are sorted by label, as people look
  // for them by name; invoices and payments come newest first.
  const found = useRecords(
    'CrmAccountingResource',
    isOpen
      ? { query, text, sort: query.resourceType === 'CUSTOMER_ACCOUNT' ? 'label' : '-created_date', limit: 20 }
      : null,
  )
  return (
    <FoundSelect
      {...select}
      from={found}
      label={label}
      chosen={chosen ? nameOfResource(chosen) : undefined}
      placeholder={t('Find original reference')}
      words={{
        search: t('Find original reference'),
        none: t('No currently accessible original references match.'),
      }}
    >
      <CommandGroup>
        {found.records.map(resource => (
          <CommandItem
            key={resource.id}
            value={resource.id}
            onSelect={() => {
              close()
              onChange(resource.id)
            }}
          >
            <bdi className="truncate">{resource.label || nameOfResource(resource)}</bdi>
            <span className="text-muted">
              <bdi>{resource.number ?? resource.externalId}</bdi>
            </span>
            <AccountingAmount {...resource} amount={resource.outstanding ?? resource.total} />
          </CommandItem>
        ))}
      </CommandGroup>
    </FoundSelect>
  )
}
