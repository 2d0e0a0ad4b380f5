import { useEffect, useState } from 'react'
import type { RecordOf } from '#common/core/records.ts'

type CrmRecord = RecordOf<'CrmRecord'>

/**
 * The records that somebody has ticked, as they were then: what a colleague changes meanwhile is not handed on unseen. What the person
 * changes themselves stays ticked as it is by now, or they would be refused as if it had been a colleague.
 */
export function useChosenRecords() {
  const [chosen, choose] = useState<readonly CrmRecord[]>([])
  useEffect(() => {
    const own = new Set<string>()
    const follow = ({ detail }: WindowEventMap['ririda:entity-changed']) => {
      const { entity, action, id, record, phase, mutationId = '' } = detail
      if (entity !== 'CrmRecord') return
      if (phase) own.add(mutationId)
      // The server also tells of what else has followed from it.
      if (phase ? phase !== 'confirmed' : !own.has(mutationId)) return
      const next = record as Partial<CrmRecord> | null
      const isGone = action === 'deleted' || !!next?.archived_at
      const asItIsNow = (row: CrmRecord) => {
        const revisions = [row.record_revision, next?.record_revision ?? '', detail.revision ?? '']
        return { ...row, ...next, record_revision: revisions.toSorted().at(-1)! }
      }
      choose(now =>
        now.some(row => row.id === id) ? now.flatMap(row => (row.id !== id ? row : isGone ? [] : asItIsNow(row))) : now,
      )
    }
    window.addEventListener('ririda:entity-changed', follow)
    return () => window.removeEventListener('ririda:entity-changed', follow)
  }, [])
  return [chosen, choose] as const
}
