import { useAccountingWords } from '#client/crm/accounting/useAccountingWords.ts'
import { RiridaBadge } from '#client/ui/kit/RiridaBadge.tsx'
import type { RecordOf } from '#common/core/records.ts'

const tones = { DRAFT: 'neutral', POSTED: 'neutral', PAID: 'success', CANCELLED: 'neutral' } as const

/** How an invoice stands, in our words if we know that of its source. */
export function AccountingStatus({
  resource,
}: {
  resource: Pick<RecordOf<'CrmAccountingResource'>, 'state' | 'status'>
}) {
  const { states, statusOf } = useAccountingWords()
  const { state, status } = resource
  return (
    <RiridaBadge tone={state ? tones[state] : 'neutral'}>
      {state ? states[state] : <bdi>{statusOf(status)}</bdi>}
    </RiridaBadge>
  )
}
