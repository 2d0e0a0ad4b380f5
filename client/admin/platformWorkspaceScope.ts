import { deviceStorage } from '#client/core/session/deviceStorage.ts'

// For screens that show what lies in several workspaces at once, such as somebody's clips.

interface WorkspaceName {
  id: string
  name?: string
}

/** The same person has the same choice, however their address is written. */
const keyOf = (scope: string, user: string) =>
  `ririda:${scope.trim()}:workspace-selection:${user.trim().toLowerCase() || 'anonymous'}`

const uniqueIds = (ids: readonly string[]) => [...new Set(ids.map(id => id.trim()))].filter(Boolean)

export function uniqueById<Item>(items: readonly Item[], idOf = (item: Item) => (item as { id?: string }).id) {
  const seen = new Set<string>()
  return items.filter(item => {
    const id = String(idOf(item) ?? '').trim()
    if (seen.has(id)) return false
    if (id) seen.add(id) // what has none is never the same as another
    return true
  })
}

export const uniqueWorkspaces = <Workspace extends WorkspaceName>(workspaces: readonly Workspace[]) =>
  uniqueById(workspaces.filter(({ id }) => id.trim()))

function storedSelection(key: string): unknown {
  try {
    return JSON.parse(deviceStorage.get(key) ?? 'null')
  } catch {
    return null
  }
}

/** Which of these workspaces a screen shows. At first all of them, or only the first. */
export function readWorkspaceSelection(
  scope: string,
  workspaces: readonly WorkspaceName[],
  user = '',
  { defaultToAll = true } = {},
) {
  const offered = uniqueWorkspaces(workspaces).map(({ id }) => id.trim())
  const stored = storedSelection(keyOf(scope, user))
  const chosen = Array.isArray(stored) ? uniqueIds(stored.map(String)).filter(id => offered.includes(id)) : []
  if (chosen.length) return chosen
  return defaultToAll ? offered : offered.slice(0, 1)
}

export function saveWorkspaceSelection(scope: string, ids: readonly string[], user = '') {
  const selection = uniqueIds(ids)
  deviceStorage.set(keyOf(scope, user), JSON.stringify(selection))
  return selection
}

/** The last one stays, unless there may be none. */
export function toggleWorkspaceSelection(ids: readonly string[], id: string, { allowEmpty = false } = {}) {
  const current = uniqueIds(ids)
  const toggled = id.trim()
  if (!toggled) return current
  const next = current.includes(toggled) ? current.filter(each => each !== toggled) : [...current, toggled]
  return next.length || allowEmpty ? next : current
}

/** What lies in all of these workspaces, each with the one that it comes from. One that fails is left out. */
export async function loadAcrossWorkspaces<Workspace extends WorkspaceName, Item extends object>(
  workspaces: readonly Workspace[],
  load: (workspace: Workspace) => Promise<readonly Item[]>,
  { ignoreErrors = true } = {},
) {
  const loadOne = async (workspace: Workspace) => {
    const items = await load(workspace).catch(error => {
      if (ignoreErrors) return []
      throw error
    })
    const _workspace_name = workspace.name?.trim() || workspace.id
    return items.map(item => {
      const own = (item as { workspace_id?: string }).workspace_id?.trim()
      return { ...item, workspace_id: own || workspace.id.trim(), _workspace_name }
    })
  }
  return (await Promise.all(uniqueWorkspaces(workspaces).map(loadOne))).flat()
}
