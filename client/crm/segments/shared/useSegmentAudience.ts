import { useEffect, useMemo, useState } from 'react'
import { callable } from '#client/core/data/serverFunctions.ts'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useProblem } from '#client/ui/kit/useProblem.ts'
import type { RecordOf } from '#common/core/records.ts'
import { readSegmentAudience as asked, type SegmentAudiencePage } from '#common/crm/segments/functions.ts'

const { readSegmentAudience } = callable({ readSegmentAudience: asked })

/** Whoever is worked out faster than that is worked out again with each change of a customer or a record. */
const QUICK_MS = 300

/** Asks who belongs to a segment. What takes long is asked again too, but for a tenth of the time at most. */
function openReading(segment_id: string) {
  let pace = QUICK_MS
  let timer: number | undefined
  let askAgain = () => {}
  return {
    async read(this: void, after: string | null) {
      const begun = performance.now()
      const page = await readSegmentAudience({ segment_id, after, __fresh: true })
      pace = performance.now() - begun
      return page
    },
    /** Whether to ask again at once. Else that happens once it is time. */
    isQuick() {
      if (pace < QUICK_MS) return true
      timer ??= window.setTimeout(() => {
        timer = undefined
        askAgain()
      }, pace * 10)
      return false
    },
    follow(refresh: () => void) {
      askAgain = refresh
      return () => {
        clearTimeout(timer)
        timer = undefined
      }
    },
  }
}

/** Who belongs to a segment at the moment, as far as the person may read them. */
export function useSegmentAudience({ id, record_revision }: Pick<RecordOf<'CrmSegment'>, 'id' | 'record_revision'>) {
  const reading = useMemo(() => openReading(id), [id])
  const { read } = reading
  const { answer, error, isLoading, reload, refresh } = useAnswer(
    () => read(null),
    ({ entity }) => (entity === 'CrmCustomer' || entity === 'CrmRecord') && reading.isQuick(),
    `${id} ${record_revision}`,
  )
  useEffect(() => reading.follow(refresh), [reading, refresh])
  const [more, setMore] = useState<{
    first: SegmentAudiencePage
    rows: SegmentAudiencePage['rows']
    next: string | null
  }>()
  const [isLoadingMore, setLoadingMore] = useState(false)
  const [problem, setProblem] = useProblem()
  const later = more && more.first === answer ? more : undefined
  const next = later ? later.next : answer?.next

  async function loadMore() {
    if (!answer || !next || isLoadingMore) return
    setLoadingMore(true)
    setProblem(undefined)
    try {
      const page = await read(next)
      setMore({ first: answer, rows: [...(later?.rows ?? []), ...page.rows], next: page.next })
    } catch (error) {
      setProblem(error)
    }
    setLoadingMore(false)
  }
  return {
    answer,
    customers: [...(answer?.rows ?? []), ...(later?.rows ?? [])],
    error,
    isLoading,
    reload,
    refresh,
    hasMore: !!next,
    loadMore,
    isLoadingMore,
    problem,
  }
}
