import { useText } from '#client/crm/commercial/approval/copy.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { groupBy } from '#common/core/groupBy.ts'
import type { ApprovalReason } from '#common/crm/commercial/approval/findApprovalReasons.ts'

const MOST = 8

interface ApprovalReasonsProps {
  reasons: readonly ApprovalReason[]
  currency?: string
}

/** What speaks for an approval, each with what it is about. */
export function ApprovalReasons({ reasons, currency }: ApprovalReasonsProps) {
  const t = useText()
  const { money, percent, decimal } = useCrmFormatters()
  function wordsOf(reason: ApprovalReason) {
    if (reason.kind === 'TOTAL_AT_LEAST') {
      const limit = money(reason.total, reason.currency)
      const isOther = !!currency && currency !== reason.currency
      return [isOther ? t('In another currency than the limit of {0}', limit) : t('Total at least {0}', limit)]
    }
    if (reason.kind === 'MANUAL_OVERRIDE') {
      const { unitPrice, insteadOf, name, overrideReason } = reason
      const price = money(unitPrice, currency)
      const what = insteadOf ? t('{0} instead of {1}', price, money(insteadOf, currency)) : t('Typed price: {0}', price)
      return [what, name, overrideReason]
    }
    const { discountBps, allowedBps, name } = reason
    return [t('{0} off; up to {1} needs no approval', percent(discountBps), percent(allowedBps)), name]
  }
  // A discount of the whole says the same of every item.
  const groups = [...groupBy(reasons.map(wordsOf), ([what, , why]) => `${what} ${why ?? ''}`).values()]
  return (
    <ul className="approval-reasons">
      {groups.slice(0, MOST).map((group, at) => {
        const [[what, , why] = []] = group
        const names = group.flatMap(([, name]) => name ?? [])
        return (
          <li key={at}>
            <b>{what}</b>
            {names.length > 0 && <bdi>{[...names.slice(0, 3), ...(names.length > 3 ? ['…'] : [])].join(', ')}</bdi>}
            {why && <q dir="auto">{why}</q>}
          </li>
        )
      })}
      {groups.length > MOST && <li>{t('And {0} more', decimal(String(groups.length - MOST)))}</li>}
      {!reasons.length && <li>{t('Every quotation needs an approval.')}</li>}
    </ul>
  )
}
