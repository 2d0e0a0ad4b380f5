import { type AnyRecord, type EntityChangeEvent, isToReadAgain } from '#client/core/data/changes.ts'
import { createLiveList, type ListState } from '#client/core/data/liveList.ts'
import type { Page } from '#common/core/search.ts'

const PAGE = 50

/**
 * A long list that only the server can put together, page by page. It is read again whenever something changes that `concerns` it,
 * for as long as a screen shows it: `useSyncExternalStore(pages.subscribe, pages.getState)`.
 */
export function createLivePages<Row extends AnyRecord>(
  read: (after: string | null, limit?: number) => Promise<Page<Row>>,
  concerns: (change: EntityChangeEvent, records: readonly Row[]) => boolean,
) {
  const list = createLiveList(
    {},
    (after, limit = PAGE) => read(after, limit),
    () => [],
  )
  const getState = list.getState as () => Omit<ListState, 'records'> & { records: Row[] }
  function start() {
    const watching = new AbortController()
    const { signal } = watching
    window.addEventListener(
      'ririda:entity-changed',
      ({ detail }) => detail.phase !== 'optimistic' && concerns(detail, getState().records) && list.reload(),
      { signal },
    )
    window.addEventListener('workspace-access-changed', list.reload, { signal })
    window.addEventListener(
      'ririda:realtime-connected',
      ({ detail }) => isToReadAgain(detail, { error: list.getState().error }) && list.reload(),
      { signal },
    )
    list.reload()
    return () => watching.abort()
  }
  let stop: () => void
  return {
    ...list,
    getState,
    subscribe: (listener: () => void) => {
      if (!list.isWatched()) stop = start()
      const leave = list.subscribe(listener)
      return () => {
        leave()
        if (!list.isWatched()) stop()
      }
    },
  }
}
