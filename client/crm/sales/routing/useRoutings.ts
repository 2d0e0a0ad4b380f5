import { useEffect, useEffectEvent, useState } from 'react'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { listRoutings } from '#client/crm/sales/routing/data.ts'

const [SOONEST_MS, LATEST_MS] = [20, 30_000]

/**
 * Who could get a ticket when somebody asked. What still holds is read again when it ends, and every half a minute until then, since nobody
 * tells of those who come and go.
 */
export function useRoutings(record_id: string) {
  const [after, setAfter] = useState<string | null>(null)
  const from = useAnswer(
    () => listRoutings({ record_id, after, __fresh: true }),
    ({ id, entity }) => id === record_id || entity === 'CrmServiceRoute',
    `${record_id} ${after}`,
  )
  const { answer, refresh } = from
  const current = answer?.rows.filter(({ isCurrent }) => isCurrent) ?? []
  const askAgain = useEffectEvent(refresh)
  useEffect(() => {
    if (!answer || !current.length) return
    const left = Math.min(...current.map(({ expires_at }) => Date.parse(expires_at) - Date.parse(answer.now)))
    const timer = setTimeout(askAgain, Math.min(Math.max(left, 0) + SOONEST_MS, LATEST_MS))
    return () => clearTimeout(timer)
    // oxlint-disable-next-line react/exhaustive-deps -- the answer says what is current
  }, [answer])
  return { ...from, setAfter }
}
