import type { EntityChangeEvent } from '#client/core/data/changes.ts'
import { createLiveAnswer } from '#client/core/data/createLiveAnswer.ts'

/** Live answers that several screens share: each workspace has one of its own, as has whatever else makes a difference. */
export function createSharedAnswers<Answer>(
  read: (workspaceId: string, ...more: string[]) => Promise<Answer>,
  concerns: (change: EntityChangeEvent) => boolean,
) {
  const known = new Map<string, ReturnType<typeof createLiveAnswer<Answer>>>()
  return (...about: [workspaceId: string, ...more: string[]]) => {
    const key = about.join(' ')
    const live = known.get(key) ?? createLiveAnswer(() => read(...about), concerns)
    known.set(key, live)
    return live
  }
}
