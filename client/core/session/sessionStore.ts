import { dispatchAppEvent } from '#client/core/data/changes.ts'
import { shellPlugin } from '#client/core/native/shell.ts'
import { createSecureTokenStore, type TokenStore } from '#client/core/session/createSecureTokenStore.ts'
import { deviceStorage, tabStorage } from '#client/core/session/deviceStorage.ts'
import { isOtherAccount } from '#client/core/session/sessionUser.ts'
import { WORKSPACE_URL_PARAMETER } from '#common/core/inWorkspace.ts'

declare global {
  interface WindowEventMap {
    'active-workspace-changed': CustomEvent<{ workspaceId: string | null }>
    /** The person chose a workspace: it is to be saved with their account. */
    'ririda:active-workspace-chosen': CustomEvent<{ workspaceId: string }>
  }
}

/** The session's token, which all tabs of the browser share. */
const browserTokenStore: TokenStore = {
  get: () => (isOtherAccount() ? '' : (deviceStorage.get('access_token')?.trim() ?? '')),
  async set(token) {
    if (token.trim()) deviceStorage.set('access_token', token.trim())
    else deviceStorage.remove('access_token')
  },
  initialize: async () => {},
}

const secureStorage = shellPlugin('RiridaSession')
export const accessTokenStore = secureStorage ? createSecureTokenStore(secureStorage) : browserTokenStore

const ACTIVE_WORKSPACE_STORAGE_KEYS = {
  /** In the tab, as all but the last. */
  active: 'ririda:workspace',
  /** "true" in a tab that a link has led to another workspace: the next start goes on where the person was before. */
  isTabScoped: 'ririda:workspace-of-tab',
  chosen: 'ririda:workspace-chosen',
  /** Whose choice it is. */
  owner: 'ririda:workspace-owner',
  /** Chosen, and not yet saved with the account. */
  pending: 'ririda:workspace-unsaved',
  /** On the device, for the next start. */
  remembered: 'ririda:last-workspace',
}
const keys = ACTIVE_WORKSPACE_STORAGE_KEYS
const tabKeys = [keys.active, keys.isTabScoped, keys.chosen, keys.pending]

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
  for (const key of tabKeys) tabStorage.remove(key)
  deviceStorage.remove(keys.remembered)
  if (previous) dispatchAppEvent('active-workspace-changed', { workspaceId: null })
}

/** A link to a workspace leads only its own tab there. Answers the id, or an empty text. */
export function takeWorkspaceIdFromUrl() {
  const address = new URL(window.location.href)
  const id = address.searchParams.get(WORKSPACE_URL_PARAMETER)?.trim()
  if (!id) return ''
  tabStorage.set(keys.active, id)
  tabStorage.set(keys.isTabScoped, 'true')
  for (const key of [keys.chosen, keys.pending]) tabStorage.remove(key)
  address.searchParams.delete(WORKSPACE_URL_PARAMETER)
  try {
    window.history.replaceState(window.history.state, '', address)
  } catch {
    // Some browsers refuse it after many in a row. The address then keeps the workspace.
  }
  return id
}
takeWorkspaceIdFromUrl() // before anything asks where the tab is, or reads the address

/** A tab in which somebody else has worked begins anew. */
export function claimTab(accountId: string) {
  const owner = tabStorage.get(keys.owner)
  if (owner && owner !== accountId) for (const key of tabKeys) tabStorage.remove(key)
  tabStorage.set(keys.owner, accountId)
}

/** The account has this workspace as its active one. */
export function confirmActiveWorkspaceSaved(id: string) {
  if (tabStorage.get(keys.pending) === id) tabStorage.remove(keys.pending)
}

/** Goes where the account was last, unless the tab has a choice of its own. One that is still unsaved is saved again. */
export function reconcileActiveWorkspace(savedId: string) {
  confirmActiveWorkspaceSaved(savedId)
  const pending = tabStorage.get(keys.pending)
  if (pending) dispatchAppEvent('ririda:active-workspace-chosen', { workspaceId: pending })
  else if (savedId && !getActiveWorkspaceId()) setActiveWorkspaceId(savedId)
}

/** Without an id any choice goes, else only this one. */
export function dropActiveWorkspaceChoice(id = getActiveWorkspaceId()) {
  if (id && id === getActiveWorkspaceId()) setActiveWorkspaceId('')
}
