import { dispatchAppEvent } from '#client/core/data/changes.ts'
import { deviceStorage, tabStorage } from '#client/core/session/deviceStorage.ts'
import { isOtherAccount } from '#client/core/session/sessionUser.ts'

declare global {
  interface WindowEventMap {
    'active-workspace-changed': CustomEvent<{ workspaceId: string | null }>
    /** The person chose a workspace: it is to be saved with their account. */
    'ririda:active-workspace-chosen': CustomEvent<{ workspaceId: string }>
  }
}

/** The session's token. All tabs of the browser share it; an empty text means that nobody is signed in. */
export const accessTokenStore = {
  get: () => (isOtherAccount() ? '' : (deviceStorage.get('access_token')?.trim() ?? '')),
  async set(token: string) {
    if (token.trim()) deviceStorage.set('access_token', token.trim())
    else deviceStorage.remove('access_token')
  },
}

const ACTIVE_WORKSPACE_STORAGE_KEYS = {
  /** In the tab, as the next three. */
  active: 'ririda:workspace',
  /** "true" in a tab that a link has led to another workspace: the next start goes on where the person was before. */
  isTabScoped: 'ririda:workspace-of-tab',
  chosen: 'ririda:workspace-chosen',
  /** Chosen, and not yet saved with the account. */
  pending: 'ririda:workspace-unsaved',
  /** On the device, for the next start. */
  remembered: 'ririda:last-workspace',
}
const keys = ACTIVE_WORKSPACE_STORAGE_KEYS

export const getRememberedWorkspaceId = () => deviceStorage.get(keys.remembered) ?? ''

/** The workspace that this tab works in, or an empty text. A new tab begins in the last one. */
export function getActiveWorkspaceId() {
  const active = tabStorage.get(keys.active)
  if (active) return active
  const remembered = getRememberedWorkspaceId()
  if (remembered) tabStorage.set(keys.active, remembered) // what other tabs choose later is theirs
  return remembered
}

export interface WorkspaceChoice {
  /** Only this tab goes there. */
  tabScoped?: boolean
  /** The person chose it. */
  explicit?: boolean
  /** Still to be saved with the account. */
  pending?: boolean
  /** Without it the choice is saved with the account. */
  sync?: boolean
  notify?: boolean
}

/** An empty id ends the tab's choice. */
export function setActiveWorkspaceId(id: string, choice: WorkspaceChoice = {}) {
  const { explicit = false, sync = true, notify = true, pending = sync } = choice
  const previous = tabStorage.get(keys.active) ?? ''
  if (!id) return clearActiveWorkspace(previous)

  const isTabScoped = choice.tabScoped ?? (!explicit && tabStorage.get(keys.isTabScoped) === 'true')
  tabStorage.set(keys.active, id)
  if (isTabScoped) tabStorage.set(keys.isTabScoped, 'true')
  else {
    tabStorage.remove(keys.isTabScoped)
    deviceStorage.set(keys.remembered, id)
  }
  if (explicit) {
    tabStorage.set(keys.chosen, id)
    if (pending) tabStorage.set(keys.pending, id)
  } else {
    for (const key of [keys.chosen, keys.pending]) if (tabStorage.get(key) !== id) tabStorage.remove(key)
  }
  if (id !== previous && notify) dispatchAppEvent('active-workspace-changed', { workspaceId: id })
  if (explicit && sync) dispatchAppEvent('ririda:active-workspace-chosen', { workspaceId: id })
}

function clearActiveWorkspace(previous: string) {
  if (![keys.active, keys.chosen, keys.pending].some(key => tabStorage.get(key))) return
  for (const key of [keys.active, keys.isTabScoped, keys.chosen, keys.pending]) tabStorage.remove(key)
  deviceStorage.remove(keys.remembered)
  if (previous) dispatchAppEvent('active-workspace-changed', { workspaceId: null })
}
