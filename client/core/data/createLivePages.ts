import { type AnyRecord, type EntityChangeEvent, isToReadAgain } from '#client/core/data/changes.ts'
import { createLiveList, type ReadPage } from '#client/core/data/liveList.ts'

const PAGE = 50

/**
 * A long list that only the server can put together, page by page. It is read again whenever something changes that `concerns` it,
 * for as long as a screen shows it: `useSyncExternalStore(pages.subscribe, pages.getState)`.
 */
export function createLivePages(
  read: ReadPage,
  concerns: (change: EntityChangeEvent, records: readonly AnyRecord[]) => boolean,
) {
  const list = createLiveList(
    {},
    (after, limit = PAGE) => read(after, limit),
    () => [],
  )
  function start() {
    const watching = new AbortController()
    const { signal } = watching
    window.addEventListener(
      'ririda:entity-changed',
      ({ detail }) => detail.phase !== 'optimistic' && concerns(detail, list.getState().records) && list.reload(),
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
