import { useMemo, useState, useSyncExternalStore } from 'react'
import { createLiveAnswer } from '#client/core/data/createLiveAnswer.ts'
import { countRecords } from '#client/crm/records/shared/data.ts'
import { moveInFigures } from '#client/crm/records/shared/recordGroups.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { RecordFigures } from '#common/crm/records/list/functions.ts'
import type { WantedRecords } from '#common/crm/records/list/recordFilters.ts'

/** What the server counts of the records that somebody looks for, again whenever one of them changes. */
export function useRecordFigures(wanted: WantedRecords, today: string) {
  const key = JSON.stringify({ ...wanted, today })
  const live = useMemo(
    () =>
      createLiveAnswer(
        () => countRecords(JSON.parse(key)),
        ({ entity }) => entity === 'CrmRecord',
      ),
    [key],
  )
  const { answer, error } = useSyncExternalStore(live.subscribe, live.getSnapshot)
  // While other filters are being counted, the numbers before stay.
  const [last, setLast] = useState<RecordFigures>()
  if (answer && answer !== last) setLast(answer)
  return {
    figures: answer ?? last,
    error: answer ? undefined : error,
    reload: live.reload,
    /** Shows at once where a deal has gone. */
    move: (record: RecordOf<'CrmRecord'>, to: string) => {
      const { answer: now } = live.getSnapshot()
      if (now) live.show({ answer: moveInFigures(now, record, record.stage_id ?? '', to) })
    },
  }
}
