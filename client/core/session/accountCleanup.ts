export interface Departure {
  /** The account whose things go: another may have signed in already, and keeps its own. */
  accountId: string
  /** Only when the person goes to another workspace: then no more than the things of this one go. */
  workspaceId?: string
  /** The person has signed out. Otherwise the session has ended by itself, and they go on where they were. */
  byChoice?: boolean
  /** The session has ended by itself just now: if somebody else signs in next, the clean-ups run once more without this. */
  mayReturn?: boolean
}

type Cleanup = (left: Departure) => unknown

const cleanups = new Set<{ clean: Cleanup; onWorkspaceSwitch: boolean }>()

/** Whose place somebody else has taken in this page. */
let former: Departure | undefined

/**
 * Clears what a module keeps of a person when they sign out, or their session has ended. With `onWorkspaceSwitch` also
 * when they go to another workspace, and with `isLate` also for whoever was there before the module was loaded. Answers how to leave
 * the list again.
 */
export function registerAccountCleanup(clean: Cleanup, { onWorkspaceSwitch = false, isLate = false } = {}) {
  const entry = { clean, onWorkspaceSwitch }
  cleanups.add(entry)
  if (isLate && former) void clean(former)
  return () => void cleanups.delete(entry)
}

/** One that fails keeps none of the others from their work. */
export async function runAccountCleanups(left: Departure) {
  if (!left.workspaceId && !left.byChoice && !left.mayReturn) former = left
  const due = [...cleanups].filter(({ onWorkspaceSwitch }) => onWorkspaceSwitch || !left.workspaceId)
  const results = await Promise.allSettled(due.map(async ({ clean }) => clean(left)))
  for (const result of results) if (result.status === 'rejected') console.warn('A clean-up has failed', result.reason)
}
