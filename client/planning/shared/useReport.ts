import { useMemo, useState, useSyncExternalStore } from 'react'
import type { EntityChangeEvent } from '#client/core/data/changes.ts'
import { createLiveAnswer } from '#client/core/data/createLiveAnswer.ts'
import { isRefusedAccess } from '#client/core/http/requestErrors.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import type { Kind } from '#common/core/records.ts'

/** What a report is made of. */
const kinds: readonly Kind[] = [
  'Task',
  'TimeEntry',
  'TaskPay',
  'List',
  'Folder',
  'Space',
  'Team',
  'Sprint',
  'Dependency',
  'Role',
  'EntityAccess',
  'ListOverride',
  'WorkspaceMembership',
  'WorkspaceSchedule',
]

const concerns = ({ entity, workspaceId }: EntityChangeEvent) =>
  kinds.includes(entity) && (!workspaceId || workspaceId === getActiveWorkspaceId())

/** How the tasks of a report come in pages. */
interface Pages<Answer> {
  read: (offset: number, before?: Answer) => Promise<Answer>
  count: (answer: Answer) => number
  /** Both together, or the second alone if it begins anew. */
  join: (before: Answer, next: Answer) => Answer
}

/**
 * A report that follows the work while somebody reads it. `key` says what was asked: the answer before stays in sight until
 * the next one is there, and `isOld` says so.
 */
export function useReport<Answer extends { total: number }>(key: string, pages: Pages<Answer>) {
  const live = useMemo(() => {
    /** All that the reader has in sight, also after a change. */
    async function read() {
      const held = live.getSnapshot().answer
      const wanted = held ? pages.count(held) : 0
      let answer = await pages.read(0)
      while (pages.count(answer) < Math.min(wanted, answer.total)) {
        const joined = pages.join(answer, await pages.read(pages.count(answer), answer))
        if (pages.count(joined) <= pages.count(answer)) break
        answer = joined
      }
      return answer
    }
    const live = createLiveAnswer(read, concerns)
    return live
    // oxlint-disable-next-line react-hooks/exhaustive-deps -- the key stands for what the pages ask
  }, [key])
  const { answer, error } = useSyncExternalStore(live.subscribe, live.getSnapshot)
  const [before, setBefore] = useState<Answer>()
  const isDenied = isRefusedAccess(error)
  const kept = isDenied ? undefined : (answer ?? before)
  if (kept !== before) setBefore(kept)

  return {
    answer: answer && !isDenied ? answer : error ? undefined : before,
    isOld: !answer && !error && !!before,
    error: isDenied ? undefined : error,
    isDenied,
    reload: live.reload,
    loadMore: async () => {
      if (!answer) return
      const next = await pages.read(pages.count(answer), answer)
      if (live.getSnapshot().answer === answer) live.show({ answer: pages.join(answer, next) })
    },
  }
}
