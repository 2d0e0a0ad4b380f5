import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useText } from '#client/crm/commercial/copy.ts'
import { pricingSources } from '#client/crm/commercial/data.ts'
import type { PricedLine, TypedLine } from '#client/crm/commercial/typedLines.ts'
import { CrmAmount } from '#client/crm/foundation/shared/CrmValue.tsx'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuLabel,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { CheckGlyph, ChevronDownGlyph } from '#client/ui/kit/glyphs.tsx'
import { compareDecimals } from '#common/core/decimals.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import { type PriceChoice, priceChoices } from '#common/crm/commercial/pricing/priceSources.ts'

interface SourceProps {
  line: PricedLine
  /** Its product is in the archive. */
  isGone?: boolean
  customer_id: string
  currency: string
  onChoose: (source: TypedLine['source']) => void
}

/** What a price is called by where it comes from. */
export function usePriceWords() {
  const t = useText()
  const { decimal } = useCrmFormatters()
  return (choice: PriceChoice | undefined, isShort = false) => {
    if (!choice) return t('Manual price')
    if (choice.sourceKind === 'DEFAULT_PRODUCT') return t('Catalog price')
    const from = compareDecimals(choice.minQuantity, '0') > 0 && t('from {0}', decimal(choice.minQuantity))
    const book = [choice.book!.name, !isShort && from].filter(Boolean).join(', ')
    return choice.isAssigned ? joinFacts([t('Assigned customer price'), book]) : book
  }
}

/** From where an item has its price, and what else it can cost. */
export function QuoteLineSource({ line, isGone, customer_id, currency, onChoose }: SourceProps) {
  const t = useText()
  const nameOf = usePriceWords()
  function say() {
    if (line.isWaiting) return '…'
    if (isGone) return t('No longer sold')
    // Nobody has typed one yet.
    return line.choice || line.source ? nameOf(line.choice) : t('No price in {0}', currency)
  }
  return (
    <DropdownMenu>
      <DropdownMenuTrigger>
        <button type="button" className="quote-source">
          <span className="truncate">{say()}</span>
          <ChevronDownGlyph />
        </button>
      </DropdownMenuTrigger>
      <DropdownMenuContent>
        <DropdownMenuLabel>{t('Choose the exact price for this quantity')}</DropdownMenuLabel>
        <QuoteLineSourceChoices {...{ line, customer_id, currency, onChoose }} />
      </DropdownMenuContent>
    </DropdownMenu>
  )
}

function QuoteLineSourceChoices({ line, customer_id, currency, onChoose }: SourceProps) {
  const t = useText()
  const nameOf = usePriceWords()
  const { percent } = useCrmFormatters()
  const { quantity, selection, unitPrice } = line
  const { answer, error, isLoading } = useAnswer(() =>
    pricingSources({
      customer_id: customer_id || undefined,
      currency,
      products: [{ id: selection.productId! }],
      withAllBooks: true,
      __fresh: true,
    }),
  )
  const choices = answer?.[0] ? priceChoices(answer[0], quantity || '0') : []
  return (
    <>
      {choices.map(choice => {
        const { sourceKind, book, requiresOverride, discountBps, taxBps } = choice
        const isChosen = sourceKind === selection.sourceKind && book?.id === selection.bookId
        const isUsual = choice.sourceKind === line.usual?.sourceKind && book?.id === line.usual.book?.id
        const facts = [
          discountBps > 0 && `${t('Discount')} ${percent(discountBps)}`,
          taxBps > 0 && `${t('Tax')} ${percent(taxBps)}`,
          requiresOverride && t('with a reason'),
        ]
        return (
          <DropdownMenuItem
            key={book?.id ?? sourceKind}
            className="quote-choice"
            onSelect={() => onChoose(isUsual ? undefined : { sourceKind, bookId: book?.id })}
          >
            <span className="min-w-0 flex-1">
              <bdi className="block truncate">{nameOf(choice)}</bdi>
              <small className="block truncate text-muted">{joinFacts(facts)}</small>
            </span>
            {isChosen && <CheckGlyph className="rd-menu-mark" />}
            <CrmAmount amount={choice.unitPrice} />
          </DropdownMenuItem>
        )
      })}
      {isLoading && <DropdownMenuLabel>{t('Loading…')}</DropdownMenuLabel>}
      {!!error && <DropdownMenuLabel>{t('Other prices could not be read.')}</DropdownMenuLabel>}
      <DropdownMenuItem className="quote-choice" onSelect={() => onChoose({ sourceKind: 'MANUAL' })}>
        <span className="flex-1">{t('Manual price')}</span>
        {selection.sourceKind === 'MANUAL' && (
          <>
            <CheckGlyph className="rd-menu-mark" />
            <CrmAmount amount={unitPrice} />
          </>
        )}
      </DropdownMenuItem>
    </>
  )
}
