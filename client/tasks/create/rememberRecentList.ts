import { dispatchAppEvent } from '#client/core/data/changes.ts'
import { authService } from '#client/core/session/authService.ts'
import { withRecentList } from '#client/tasks/create/groupDestinationLists.ts'

/** Puts a list before those that somebody has chosen earlier, on all their devices. */
export function rememberRecentList(recent: readonly string[], id: string) {
  if (recent[0] === id) return
  const recent_lists = withRecentList(recent, id)
  dispatchAppEvent('ririda:profile-updated', { user: { recent_lists } })
  authService
    .updatePreferences({ recent_lists })
    .catch((error: unknown) => console.warn('Error updating recent lists:', error)) // the choice itself stands
}
