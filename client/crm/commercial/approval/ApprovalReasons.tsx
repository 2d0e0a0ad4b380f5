import { useText } from '#client/crm/commercial/approval/copy.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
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
    if (reason.kind === 'TOTAL_AT_LEAST') return [t('Total at least {0}', money(reason.total, reason.currency))]
    if (reason.kind === 'MANUAL_OVERRIDE')
      return [t('Typed price: {0}', money(reason.unitPrice, currency)), reason.name, reason.overrideReason]
    const { discountBps, allowedBps, name } = reason
    return [t('{0} off; up to {1} needs no approval', percent(discountBps), percent(allowedBps)), name]
  }
  return (
    <ul className="approval-reasons">
      {reasons.slice(0, MOST).map((reason, at) => {
        const [what, name, why] = wordsOf(reason)
        return (
          <li key={at}>
            <b>{what}</b>
            {name && <bdi>{name}</bdi>}
            {why && <q dir="auto">{why}</q>}
          </li>
        )
      })}
      {reasons.length > MOST && <li>{t('And {0} more', decimal(String(reasons.length - MOST)))}</li>}
      {!reasons.length && <li>{t('Every quotation needs an approval.')}</li>}
    </ul>
  )
}
