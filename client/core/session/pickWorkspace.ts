import { getActiveWorkspaceId, getRememberedWorkspaceId } from '#client/core/session/sessionStore.ts'

interface Workspace {
  id: string
  name?: string
  slug?: string
  is_archived?: boolean
  /** How much goes on there. */
  activity_score?: number
}

const plain = (text = '') => text.trim().toLowerCase()

/** Where a person begins who has not chosen: in the workspace that the installation prefers, else in the busiest. */
export function chooseDefaultWorkspace<W extends Workspace>(
  workspaces: W[],
  preferred: { id?: string; name?: string } = {
    id: import.meta.env.VITE_PREFERRED_WORKSPACE_ID,
    name: import.meta.env.VITE_PREFERRED_WORKSPACE_NAME,
  },
): W | null {
  const weightOf = ({ activity_score = 0 }: Workspace) => activity_score
  const isPreferred = ({ id, name }: Workspace) =>
    (!!preferred.id && id === preferred.id) || (!!preferred.name && plain(name) === plain(preferred.name))
  const open = workspaces.filter(workspace => !workspace.is_archived)
  const busy = open.filter(workspace => weightOf(workspace) > 0)
  const choice = busy.length ? busy : open
  return choice.find(isPreferred) ?? choice.toSorted((a, b) => weightOf(b) - weightOf(a))[0] ?? null
}

/** The tab's workspace among these, if it is there. */
export const pickActiveWorkspace = <W extends Workspace>(workspaces: W[]): W | null =>
  workspaces.find(({ id }) => id === getActiveWorkspaceId()) ?? null

/** The workspace to open: where this tab is, else where the person was last, else the default one. */
export const pickWorkspaceToOpen = <W extends Workspace>(workspaces: W[]): W | null =>
  pickActiveWorkspace(workspaces) ??
  workspaces.find(({ id }) => id === getRememberedWorkspaceId()) ??
  chooseDefaultWorkspace(workspaces)
