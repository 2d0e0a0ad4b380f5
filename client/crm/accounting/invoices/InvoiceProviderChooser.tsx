import { useState } from 'react'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useText } from '#client/crm/accounting/invoices/copy.ts'
import { invoiceChoices } from '#client/crm/accounting/invoices/data.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { CommandGroup, CommandItem } from '#client/ui/command/Command.tsx'
import { FoundSelect } from '#client/ui/command/FoundSelect.tsx'
import { useFinding } from '#client/ui/command/useFinding.ts'
import type { ProviderChoice, ProviderChoiceKind } from '#common/crm/accounting/invoices/records.ts'

interface InvoiceProviderChooserProps {
  binding_id: string
  kind: ProviderChoiceKind
  label: string
  /** What is chosen, or an empty text. */
  chosen: string
  none: string
  onChoose: (choice?: ProviderChoice) => void
}

/** A product, tax or journal of the accounting system. */
export function InvoiceProviderChooser(props: InvoiceProviderChooserProps) {
  const { binding_id, kind, label, chosen, none, onChoose } = props
  const t = useText()
  const { decimal } = useCrmFormatters()
  const { text, isOpen, close, select } = useFinding()
  const [page, setPage] = useState({ of: '', after: 0 })
  const after = page.of === text ? page.after : 0
  const found = useAnswer(
    async () => (isOpen ? invoiceChoices({ binding_id, kind, q: text, after }) : undefined),
    undefined,
    `${binding_id} ${kind} ${isOpen} ${text} ${after}`,
  )
  const { items = [], next = null } = found.answer ?? {}
  const choose = (choice?: ProviderChoice) => {
    close()
    onChoose(choice)
  }
  const words = {
    PRODUCT: t('Find product'),
    TAX: t('Find tax'),
    JOURNAL: t('Find journal'),
  }
  return (
    <FoundSelect
      {...select}
      from={{ ...found, hasMore: next !== null, loadMore: () => setPage({ of: text, after: next! }) }}
      label={label}
      chosen={chosen || undefined}
      placeholder={none}
      words={{ search: words[kind], none: t('No eligible choices match.') }}
    >
      <CommandGroup>
        {chosen && kind !== 'PRODUCT' && (
          <CommandItem value="none" onSelect={() => choose()}>
            {none}
          </CommandItem>
        )}
        {items.map(choice => {
          const { id, name, unit, rate, priceIncluded } = choice
          const detail = unit ?? (rate && `${decimal(rate)}%`)
          return (
            <CommandItem key={id} value={String(id)} disabled={!!priceIncluded} onSelect={() => choose(choice)}>
              <bdi className="truncate">{name}</bdi>
              {detail && <span className="text-muted">· {detail}</span>}
              {priceIncluded && <span className="text-muted">{t('Part of the price')}</span>}
            </CommandItem>
          )
        })}
      </CommandGroup>
    </FoundSelect>
  )
}
