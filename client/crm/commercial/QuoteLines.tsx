import '#client/crm/commercial/commercial.css'
import { type KeyboardEvent, memo, useEffect, useRef } from 'react'
import { useText } from '#client/crm/commercial/copy.ts'
import { QuoteSums } from '#client/crm/commercial/QuoteSums.tsx'
import { isBegun, newLine, type sumUp, type TypedLine } from '#client/crm/commercial/typedLines.ts'
import { CrmAmount } from '#client/crm/foundation/shared/CrmValue.tsx'
import { useTypedDecimal } from '#client/crm/foundation/shared/useTypedDecimal.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { RiridaTrash } from '#client/ui/icons/RiridaTrash.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import type { Decimal } from '#common/core/decimals.ts'
import { percentToBps } from '#common/crm/commercial/percents.ts'
import { MOST_QUOTE_LINES } from '#common/crm/commercial/records.ts'
import { isAmount } from '#common/crm/records/isAmount.ts'

interface QuoteLinesProps {
  lines: TypedLine[]
  sums: ReturnType<typeof sumUp>
  currency: string
  onChange: (lines: TypedLine[]) => void
}

/** What is offered, item by item. Enter goes to the next one, and begins another behind the last. */
export function QuoteLines({ lines, sums, currency, onChange }: QuoteLinesProps) {
  const t = useText()
  const list = useRef<HTMLDivElement>(null)
  /** Where the keyboard goes on when a line has come or gone. */
  const wanted = useRef<{ key: string; control: 'input' | 'button' }>(undefined)
  useEffect(() => {
    const { key, control } = wanted.current ?? {}
    wanted.current = undefined
    const line = key && list.current?.querySelector(`[data-line="${key}"]`)
    if (line) (line.querySelector<HTMLElement>(`${control}:not([disabled])`) ?? line.querySelector('input'))?.focus()
  }, [lines.length])

  function add() {
    const line = newLine(lines.at(-1)?.unit ?? t('item'), lines.at(-1))
    wanted.current = { key: line.key, control: 'input' }
    onChange([...lines, line])
  }
  function remove(key: string) {
    const at = lines.findIndex(line => line.key === key)
    const rest = lines.filter(line => line.key !== key)
    wanted.current = { key: (rest[at] ?? rest.at(-1)!).key, control: 'button' }
    onChange(rest)
  }
  // A line is drawn again only when it changes itself: there can be many, and each key changes one.
  const now = useRef({ lines, onChange, remove })
  useEffect(() => {
    now.current = { lines, onChange, remove }
  })
  function goOn(event: KeyboardEvent<HTMLElement>) {
    if (event.key !== 'Enter' || !(event.target instanceof HTMLInputElement) || event.nativeEvent.isComposing) return
    event.preventDefault() // it would save
    const rows = [...event.currentTarget.querySelectorAll('[data-line]')]
    const next = rows[rows.findIndex(row => row.contains(event.target as Node)) + 1]
    if (next) next.querySelector('input')?.focus()
    else if (lines.length < MOST_QUOTE_LINES) add()
  }
  const begun = lines.findIndex(isBegun)
  return (
    <div>
      <div role="presentation" className="quote-lines" onKeyDown={goOn} ref={list}>
        <div className="quote-lines-head" aria-hidden>
          {[t('Item'), t('Quantity'), t('Unit'), t('Price'), t('Discount %'), t('Tax %'), t('Total')].map(name => (
            <span key={name}>{name}</span>
          ))}
        </div>
        {lines.map((line, at) => (
          <QuoteLine
            key={line.key}
            line={line}
            at={at}
            total={sums.lines[at]!.total}
            isOnly={lines.length < 2}
            list={now}
          />
        ))}
      </div>
      <div className="quote-lines-foot">
        <div className="flex flex-wrap items-center gap-md">
          <Button type="button" variant="outline" size="sm" disabled={lines.length >= MOST_QUOTE_LINES} onClick={add}>
            <RiridaPlus size={14} />
            {t('Add item')}
          </Button>
          {begun >= 0 && <span className="text-muted">{t('Something is missing in item {0}', begun + 1)}</span>}
        </div>
        <QuoteSums breakdown={sums.breakdown} total={sums.total} currency={currency} isShort />
      </div>
    </div>
  )
}

interface QuoteLineProps {
  line: TypedLine
  at: number
  total: Decimal
  isOnly: boolean
  /** All lines as they are by then. */
  list: { readonly current: Pick<QuoteLinesProps, 'lines' | 'onChange'> & { remove: (key: string) => void } }
}

const QuoteLine = memo(function QuoteLine({ line, at, total, isOnly, list }: QuoteLineProps) {
  const t = useText()
  const { key, name, unit } = line
  const change = (patch: Partial<TypedLine>) => {
    const { lines, onChange } = list.current
    onChange(lines.map(each => (each.key === key ? { ...each, ...patch } : each)))
  }
  const isPercent = (text: Decimal) => percentToBps(text) !== undefined
  return (
    <fieldset aria-label={t('Item {0}', at + 1)} className="quote-line" data-line={key}>
      <label className="quote-line-name">
        <CellName>{t('Item')}</CellName>
        <Input dir="auto" maxLength={500} value={name} onChange={event => change({ name: event.target.value })} />
      </label>
      <NumberCell
        label={t('Quantity')}
        value={line.quantity}
        isFit={isAmount}
        onChange={quantity => change({ quantity })}
      />
      <label>
        <CellName>{t('Unit')}</CellName>
        <Input dir="auto" maxLength={50} value={unit} onChange={event => change({ unit: event.target.value })} />
      </label>
      <NumberCell
        label={t('Price')}
        value={line.unitPrice}
        isFit={isAmount}
        onChange={unitPrice => change({ unitPrice })}
      />
      <NumberCell
        label={t('Discount %')}
        value={line.discount}
        isFit={isPercent}
        onChange={discount => change({ discount })}
      />
      <NumberCell label={t('Tax %')} value={line.tax} isFit={isPercent} onChange={tax => change({ tax })} />
      <output className="quote-line-total">
        <CellName>{t('Total')}</CellName>
        <CrmAmount amount={total} />
      </output>
      <RiridaIconButton
        label={`${t('Remove')}: ${name || t('Item {0}', at + 1)}`}
        disabled={isOnly}
        onClick={() => list.current.remove(key)}
      >
        <RiridaTrash size={16} />
      </RiridaIconButton>
    </fieldset>
  )
})

/** In a wide window it stands above them all. */
const CellName = ({ children }: { children: string }) => (
  <span className="block type-caption text-muted md:sr-only">{children}</span>
)

interface NumberCellProps {
  label: string
  value: Decimal
  isFit: (text: Decimal) => boolean
  onChange: (value: Decimal) => void
}

function NumberCell({ label, value, isFit, onChange }: NumberCellProps) {
  const { isWrong, field } = useTypedDecimal({ value, isFit, onChange: next => onChange(next ?? '') })
  return (
    <label>
      <CellName>{label}</CellName>
      <Input {...field} aria-invalid={isWrong || undefined} className="text-end" />
    </label>
  )
}
