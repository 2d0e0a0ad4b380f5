import { useMemo, useSyncExternalStore } from 'react'
import type { EntityChangeEvent } from '#client/core/data/changes.ts'
import { createLiveAnswer } from '#client/core/data/createLiveAnswer.ts'

/** What decides when people work. */
const kinds = ['WorkspaceSchedule', 'EmployeeShift', 'LeaveRequest']
const concerns = ({ entity }: EntityChangeEvent) => kinds.includes(entity)

const nothing = async () => undefined

/** What the server answers about the work of people, for as long as a screen shows it. `key` says what was asked, if anything is. */
export function useLiveWork<Answer>(key: string | null, read: () => Promise<Answer>) {
  const live = useMemo(
    () => createLiveAnswer<Answer | undefined>(key === null ? nothing : read, concerns),
    // oxlint-disable-next-line react-hooks/exhaustive-deps -- the key stands for what is read
    [key],
  )
  return { ...useSyncExternalStore(live.subscribe, live.getSnapshot), reload: live.reload }
}

/** The same for a screen that does without until it is there. */
export const useWorkAnswer = <Answer>(key: string | null, read: () => Promise<Answer>) => useLiveWork(key, read).answer
