import { createSharedAnswers } from '#client/core/data/createSharedAnswers.ts'
import { listReaders } from '#client/sharing/data.ts'
import type { SharedItem } from '#common/sharing/functions.ts'

const useAnswer = createSharedAnswers(
  (kind: SharedItem['kind'], id: string) => listReaders({ kind, id, __fresh: true }),
  ({ entity, id: changed }, [, id]) => changed === id || entity === 'EntityAccess',
)

/** The addresses of all who can open an item. Missing until the server has named them. */
export const useReaders = ({ kind, id }: SharedItem) => useAnswer(kind, id).answer
