import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useText } from '#client/crm/collections/copy.ts'
import { OwedAmount } from '#client/crm/collections/OwedAmount.tsx'
import { RiridaCoins } from '#client/ui/icons/RiridaCoins.ts'
import { LinkRow } from '#client/ui/table/LinkRow.tsx'
import type { LatePromise } from '#common/crm/collections/functions.ts'

/** A promise that was not kept: it leads to where somebody looks after it. */
export function LatePromiseRow({ promise, className }: { promise: LatePromise; className: string }) {
  const t = useText()
  return (
    <LinkRow
      to={createPageUrl('CRM', { section: 'revenue-work' })}
      title={promise.recordTitle}
      mark={<RiridaCoins size={14} aria-hidden />}
      className={className}
    >
      <OwedAmount amount={promise.amount} currency={promise.currency} amountUnit={promise.amountUnit} />
      <span className="is-late">{t('Promise date has passed.')}</span>
    </LinkRow>
  )
}
