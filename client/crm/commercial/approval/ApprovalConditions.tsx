import { useText } from '#client/crm/commercial/approval/copy.ts'
import { CurrencyChoice } from '#client/crm/foundation/shared/CurrencyChoice.tsx'
import { useTypedDecimal } from '#client/crm/foundation/shared/useTypedDecimal.ts'
import { useUsualCurrency } from '#client/crm/records/shared/useUsualCurrency.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { CloseGlyph } from '#client/ui/kit/glyphs.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import type { Decimal } from '#common/core/decimals.ts'
import { type ApprovalCondition, MOST_CONDITIONS } from '#common/crm/commercial/approval/records.ts'
import { bpsToPercent, percentToBps } from '#common/crm/commercial/percents.ts'
import { isAmount } from '#common/crm/records/isAmount.ts'

interface ApprovalConditionsProps {
  conditions: readonly ApprovalCondition[]
  onChange: (conditions: ApprovalCondition[]) => void
}

/** What makes an approval necessary. */
export function ApprovalConditions({ conditions, onChange }: ApprovalConditionsProps) {
  const t = useText()
  const currency = useUsualCurrency()
  const names = {
    MANUAL_OVERRIDE: t('A typed price, or another than the customer has'),
    DISCOUNT_ABOVE: t('Discount greater than'),
    TOTAL_AT_LEAST: t('Total at least'),
  }
  const fresh: ApprovalCondition[] = [
    { kind: 'MANUAL_OVERRIDE' },
    { kind: 'DISCOUNT_ABOVE', discountBps: 1000 },
    { kind: 'TOTAL_AT_LEAST', total: '1000', currency },
  ]
  const put = (at: number, next: ApprovalCondition) => onChange(conditions.with(at, next))
  // Twice the same says no more.
  const offered = fresh.filter(
    ({ kind }) => kind === 'TOTAL_AT_LEAST' || !conditions.some(condition => condition.kind === kind),
  )
  return (
    <>
      {!conditions.length && (
        <p className="text-muted">{t('Without a condition, every quotation needs an approval.')}</p>
      )}
      <ul className="flex flex-col gap-sm">
        {conditions.map((condition, at) => (
          <li key={at} className="approval-condition">
            <span>{names[condition.kind]}</span>
            {condition.kind === 'DISCOUNT_ABOVE' && (
              <>
                <Number
                  isPercent
                  label={names.DISCOUNT_ABOVE}
                  value={bpsToPercent(condition.discountBps)}
                  isFit={text => percentToBps(text) !== undefined}
                  onChange={text => put(at, { ...condition, discountBps: percentToBps(text)! })}
                />
                {t('%')}
              </>
            )}
            {condition.kind === 'TOTAL_AT_LEAST' && (
              <>
                <Number
                  isMoney
                  label={names.TOTAL_AT_LEAST}
                  value={condition.total}
                  isFit={isAmount}
                  onChange={total => put(at, { ...condition, total })}
                />
                <CurrencyChoice value={condition.currency} onChange={currency => put(at, { ...condition, currency })} />
              </>
            )}
            <RiridaIconButton
              label={t('Remove condition')}
              className="ms-auto"
              onClick={() => onChange(conditions.filter((_, other) => other !== at))}
            >
              <CloseGlyph />
            </RiridaIconButton>
          </li>
        ))}
      </ul>
      {conditions.some(({ kind }) => kind === 'TOTAL_AT_LEAST') && (
        <p className="text-muted">{t('A total in a currency without such a limit needs an approval too.')}</p>
      )}
      {conditions.length < MOST_CONDITIONS && (
        <DropdownMenu>
          <DropdownMenuTrigger>
            <Button type="button" variant="outline" size="sm" className="self-start">
              <RiridaPlus size={14} />
              {t('Add condition')}
            </Button>
          </DropdownMenuTrigger>
          <DropdownMenuContent>
            {offered.map(condition => (
              <DropdownMenuItem key={condition.kind} onSelect={() => onChange([...conditions, condition])}>
                {names[condition.kind]}
              </DropdownMenuItem>
            ))}
          </DropdownMenuContent>
        </DropdownMenu>
      )}
    </>
  )
}

interface NumberProps {
  label: string
  isPercent?: boolean
  isMoney?: boolean
  value: Decimal
  isFit: (text: Decimal) => boolean
  onChange: (value: Decimal) => void
}

function Number({ label, value, isPercent, isMoney, isFit, onChange }: NumberProps) {
  const { isWrong, field } = useTypedDecimal({
    value,
    isPercent,
    isMoney,
    isFit,
    onChange: next => next && onChange(next),
  })
  return <Input {...field} aria-label={label} aria-invalid={isWrong || undefined} className="w-[120px] text-end" />
}
