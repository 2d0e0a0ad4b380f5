import type { CSSProperties } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { CrmAmount } from '#client/crm/foundation/shared/CrmValue.tsx'
import { useFieldAccess } from '#client/crm/foundation/shared/useClosedFields.ts'
import { useText } from '#client/crm/work/copy.ts'
import { BadgeNumber } from '#client/ui/kit/Badge.tsx'
import { StatusProgressCircle } from '#client/ui/status/StatusProgressCircle.tsx'
import { addDecimals } from '#common/core/decimals.ts'
import { groupBy } from '#common/core/groupBy.ts'
import type { MyCrmFigures } from '#common/crm/work/functions.ts'

type Sums = MyCrmFigures['stages']

/** That of a deal is 0 until somebody knows it. */
const hasAmount = ({ amount }: { amount: string }) => Number(amount) !== 0

/** What some stages come to in each currency, that of most deals first. */
const joinSums = (sums: Sums) =>
  [...groupBy(sums.filter(hasAmount), ({ currency }) => currency)]
    .map(([currency, alike]) => ({
      currency,
      count: alike.reduce((all, { count }) => all + count, 0),
      amount: addDecimals(alike.map(({ amount }) => amount)),
    }))
    .toSorted((one, other) => other.count - one.count)

/** Where the person's open deals stand, and what they are worth there. */
export function MyDeals({ stages: counted, count }: { stages: Sums; count: number }) {
  const t = useText()
  // The numbers of a moment ago may still have them.
  const isPriced = !useFieldAccess().isHidden('amount')
  const stages = isPriced ? counted : counted.map(each => ({ ...each, amount: '0' }))
  const { records } = useRecords('CrmPipeline', { sort: 'created_date' })
  const sumsOf = groupBy(stages, ({ stage_id }) => stage_id)
  // Stages of several pipelines can have the same name.
  const hasSeveral = records.filter(({ stages }) => stages.some(({ id }) => sumsOf.has(id))).length > 1
  const totals = joinSums(stages)
  const most = Math.max(
    ...stages.filter(({ currency }) => currency === totals[0]?.currency).map(({ amount }) => Number(amount)),
  )
  return (
    <section aria-labelledby="crm-work-deals">
      <header className="crm-work-head">
        <h2 id="crm-work-deals">{t('My deals')}</h2>
        <BadgeNumber>{count}</BadgeNumber>
        <strong>
          {totals.map(({ currency, amount }) => (
            <CrmAmount key={currency} amount={amount} currency={currency} />
          ))}
        </strong>
      </header>
      <ul>
        {records.flatMap(pipeline => {
          const open = pipeline.stages.filter(({ category }) => category === 'OPEN')
          return open.flatMap(({ id, name }, at) => {
            const sums = sumsOf.get(id)
            if (!sums) return []
            const main = sums.find(({ currency }) => currency === totals[0]?.currency)
            const share = most > 0 ? Math.round((Number(main?.amount ?? 0) / most) * 100) : 0
            return (
              <li key={id} className="crm-work-stage" style={{ '--share': `${share}%` } as CSSProperties}>
                <StatusProgressCircle
                  status={{ progress: (at / open.length) * 100, color: 'var(--rd-status-progress)' }}
                  aria-hidden
                />
                <bdi className="truncate">{hasSeveral ? `${pipeline.name} · ${name}` : name}</bdi>
                <BadgeNumber>{sums.reduce((all, { count }) => all + count, 0)}</BadgeNumber>
                <span>
                  {sums.filter(hasAmount).map(({ currency, amount }) => (
                    <CrmAmount key={currency} amount={amount} currency={currency} />
                  ))}
                </span>
              </li>
            )
          })
        })}
      </ul>
    </section>
  )
}
