/*
 * Opens one list in the record store for each workspace and shows them to React as a single store.
 * Each new state makes an effect ask for the next pages, until no list has more. The records
 * follow one another workspace by workspace and are not sorted across them.
 */
import { useEffect, useMemo, useSyncExternalStore } from 'react'
import { recordStore } from '#client/core/data/records.ts'
import type { FollowedList } from '#client/core/data/recordStore.ts'
import type { Kind, RecordOf } from '#common/core/records.ts'
import type { PageSearchOf } from '#common/core/search.ts'

type States = ReturnType<FollowedList['getState']>[]

/** Several lists as one. It stays the same object until one of them changes. */
function join(lists: readonly FollowedList[]) {
  let states: States = []
  return {
    subscribe: (listener: () => void) => {
      const ends = lists.map(({ subscribe }) => subscribe(listener))
      return () => ends.forEach(end => end())
    },
    getStates: () => {
      // `useSyncExternalStore` compares snapshots by identity, so a new array on each call would
      // make it render without end. The old one is returned until some state differs.
      const next = lists.map(({ getState }) => getState())
      if (next.some((state, at) => state !== states[at])) states = next
      return states
    },
  }
}

/** All records that fit in several workspaces at once, kept up to date as `useRecords` does for one. */
export function useRecordsIn<K extends Kind>(entity: K, search: PageSearchOf<K>, workspaceIds: readonly string[]) {
  // Callers may pass new but equal objects on each render. As text they compare equal, so the
  // lists are not opened again.
  const key = JSON.stringify([search, workspaceIds])
  const lists = useMemo(() => {
    const [wanted, ids] = JSON.parse(key) as [PageSearchOf<K>, string[]]
    return ids.map(id => recordStore.open(entity, wanted, id))
  }, [entity, key])
  const { subscribe, getStates } = useMemo(() => join(lists), [lists])
  const states = useSyncExternalStore(subscribe, getStates)
  useEffect(() => {
    // A list with an error is passed over, or a failing page would be asked for again with each
    // new state.
    for (const [at, { hasMore, error }] of states.entries()) if (hasMore && !error) lists[at]?.loadMore()
  }, [lists, states])
  return useMemo(
    () => ({
      records: states.flatMap(({ records }) => records) as RecordOf<K>[],
      isLoading: states.some(({ isLoading }) => isLoading),
      error: states.find(({ error }) => error)?.error ?? null,
      reload: () => lists.forEach(({ reload }) => reload()),
    }),
    [lists, states],
  )
}
