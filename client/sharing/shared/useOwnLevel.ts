import { createSharedAnswers } from '#client/core/data/createSharedAnswers.ts'
import { readOwnLevel } from '#client/sharing/data.ts'
import type { SharedItem } from '#common/sharing/functions.ts'

const useLevel = createSharedAnswers(
  (kind: SharedItem['kind'], id: string) => readOwnLevel({ kind, id, __fresh: true }),
  (change, [, id]) => change.id === id,
)

/** How far the signed-in person gets on an item. Missing until the server has said so for the first time. */
export const useOwnLevel = ({ kind, id }: SharedItem) => useLevel(kind, id).answer
