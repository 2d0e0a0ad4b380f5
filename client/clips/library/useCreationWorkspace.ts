import { usePreference } from '#client/core/device/usePreference.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'

const readId = (stored: unknown) => (typeof stored === 'string' ? stored : '')

/** Where new clips and folders go: what somebody has chosen last, or the workspace in which they are. */
export function useCreationWorkspace(workspaces: readonly { id: string }[]) {
  const [chosen, change] = usePreference('ririda:clips:creation-workspace', readId)
  const isIn = (wanted: string | null) => workspaces.some(({ id }) => id === wanted)
  const active = getActiveWorkspaceId()
  return {
    id: (isIn(chosen) ? chosen : isIn(active) ? active : workspaces[0]?.id) ?? '',
    choose: (id: string) => change(() => id),
  }
}
