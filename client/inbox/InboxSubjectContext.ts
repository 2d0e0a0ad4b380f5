import { createContext } from 'react'
import type { Quotable } from '#common/inbox/quotes.ts'
import type { StatusRecord } from '#common/tasks/statusVocabulary.ts'

export interface InboxSubjectsKnown {
  /** By the ids of the tasks. */
  tasks: ReadonlyMap<string, { title: string; status: StatusRecord }>
  /** What is quoted, by its id. */
  quoted: ReadonlyMap<string, Quotable>
  /** Some of it is on its way. */
  isLoading: boolean
}

/** What notifications tell of, as it is now. `InboxSubjects` reads it for many at once. */
export const InboxSubjectContext = createContext<InboxSubjectsKnown>({
  tasks: new Map(),
  quoted: new Map(),
  isLoading: false,
})
