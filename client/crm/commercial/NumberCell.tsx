import type { ReactNode } from 'react'
import { useTypedDecimal } from '#client/crm/foundation/shared/useTypedDecimal.ts'
import { Input } from '#client/ui/kit/Input.tsx'
import type { Decimal } from '#common/core/decimals.ts'
import { percentToBps } from '#common/crm/commercial/percents.ts'

export const isPercent = (text: Decimal) => percentToBps(text) !== undefined

/** In a wide window it stands above them all. */
export const CellName = ({ children }: { children: ReactNode }) => (
  <span className="block type-caption text-muted min-[930px]:sr-only">{children}</span>
)

interface NumberCellProps {
  label: string
  /** Nothing above says what it is. */
  hasLabel?: boolean
  value: Decimal
  isMoney?: boolean
  isFit: (text: Decimal) => boolean
  onChange: (value: Decimal) => void
  className?: string
}

/** An exact number in a row of a quotation. */
export function NumberCell({ label, hasLabel, value, isMoney, isFit, onChange, className }: NumberCellProps) {
  const { isWrong, field } = useTypedDecimal({
    value,
    isMoney,
    isPercent: isFit === isPercent,
    isFit,
    onChange: next => onChange(next ?? ''),
  })
  return (
    <label className={className}>
      {hasLabel ? <span className="rd-label">{label}</span> : <CellName>{label}</CellName>}
      <Input {...field} aria-invalid={isWrong || undefined} className="text-end" />
    </label>
  )
}
