import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import type { RecordPlace } from '#client/crm/records/shared/recordGroups.ts'

/** What the deals of a stage come to: the currency of most of them first, the others small beside it. */
export function StageSums({ sums }: Pick<RecordPlace, 'sums'>) {
  const { money } = useCrmFormatters()
  return sums
    .filter(({ sum }) => Number(sum))
    .map(({ currency, sum }) => (
      <bdi key={currency} dir="ltr">
        {money(sum, currency)}
      </bdi>
    ))
}
