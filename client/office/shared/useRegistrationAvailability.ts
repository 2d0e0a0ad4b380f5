import { useMemo, useSyncExternalStore } from 'react'
import { createListeners } from '#client/core/createListeners.ts'
import { type EntityChangeEvent, isToReadAgain } from '#client/core/data/changes.ts'
import { organizationApi } from '#client/office/organizationApi.ts'
import type { NumberedKind } from '#common/office/numberedKinds.ts'
import { availabilityFor, type RegistrationAvailability } from '#common/office/registration.ts'

type Store = ReturnType<typeof createStore>

const unready = { ready: false, setupReady: false, series: [] }

/** What the server says of one workspace, read again whenever that may have changed, for as long as a screen needs it. */
function createStore(workspace_id: string) {
  const { subscribe, tell } = createListeners(watch)
  let newest = 0
  let state: RegistrationAvailability = { ...unready, code: 'LOADING', refresh }

  function show(next: Omit<RegistrationAvailability, 'refresh'>) {
    state = { ...next, refresh }
    tell()
  }

  async function read() {
    const number = ++newest
    if (state.code !== 'LOADING') show({ ...unready, code: 'LOADING' })
    try {
      const answer = await organizationApi.registrationAvailability({ workspace_id, __fresh: true })
      if (number === newest) show(answer)
    } catch {
      if (number === newest) show({ ...unready, code: 'LOAD_FAILED' })
    }
  }
  function refresh() {
    void read()
  }

  function watch() {
    const watching = new AbortController()
    const { signal } = watching
    const isHere = (workspaceId: string | null | undefined) => !workspaceId || workspaceId === workspace_id
    // The organization says itself when its series are others.
    const concerns = ({ entity, workspaceId, phase }: EntityChangeEvent) =>
      ['Organization', 'WorkspaceApp'].includes(entity) && isHere(workspaceId) && phase !== 'optimistic'
    window.addEventListener('ririda:entity-changed', ({ detail }) => concerns(detail) && refresh(), { signal })
    window.addEventListener('workspace-access-changed', ({ detail }) => isHere(detail.workspaceId) && refresh(), {
      signal,
    })
    window.addEventListener('ririda:realtime-connected', ({ detail }) => isToReadAgain(detail) && refresh(), { signal })
    refresh()
    return () => watching.abort()
  }

  return {
    getSnapshot: () => state,
    subscribe,
  }
}

const stores = new Map<string, Store>()

function storeOf(workspace: string) {
  const store = stores.get(workspace) ?? createStore(workspace)
  stores.set(workspace, store)
  return store
}

const unavailable: RegistrationAvailability = { ...unready, code: 'ORGANIZATION_UNAVAILABLE', refresh: () => {} }
const nowhere: Store = { subscribe: () => () => {}, getSnapshot: () => unavailable }

/** Whether records of a kind can get official numbers in a workspace, and from which series through this person. */
export function useRegistrationAvailability(
  workspaceId: string | null | undefined,
  isEnabled = true,
  kind: NumberedKind = 'Task',
): RegistrationAvailability {
  const { subscribe, getSnapshot } = workspaceId && isEnabled ? storeOf(workspaceId) : nowhere
  const availability = useSyncExternalStore(subscribe, getSnapshot)
  return useMemo(() => availabilityFor(kind, availability), [kind, availability])
}
