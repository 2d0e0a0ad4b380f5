import type { EntityChangeEvent } from '#client/core/data/changes.ts'
import { useAnswer } from '#client/core/data/useAnswer.ts'

/** What decides when people work. */
const kinds = ['WorkspaceSchedule', 'EmployeeShift', 'LeaveRequest']
const concerns = ({ entity }: EntityChangeEvent) => kinds.includes(entity)

/** What the server answers about the work of people, for as long as a screen shows it. `key` says what was asked, if anything is. */
export const useLiveWork = <Answer>(key: string | null, read: () => Promise<Answer>) =>
  useAnswer(async () => (key === null ? undefined : read()), concerns, key ?? undefined)

/** The same for a screen that does without until it is there. */
export const useWorkAnswer = <Answer>(key: string | null, read: () => Promise<Answer>) => useLiveWork(key, read).answer
