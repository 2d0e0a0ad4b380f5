import type { RecordOf } from '#common/core/records.ts'

/** Where somebody has put a card. */
export interface Placing {
  task: RecordOf<'Task'>
  column: string
  /** The card that came after it, or null at the end. */
  before: string | null
  /** The task does not say so itself yet. */
  isSaving: boolean
}

/**
 * The cards of a column as somebody has laid them. Which tasks are in it the tasks themselves say, but for those that are
 * being saved: they are where they were put.
 */
export function arrangeCards(column: string, tasks: readonly RecordOf<'Task'>[], placings: readonly Placing[]) {
  const cards = [...tasks]
  for (const { task, column: place, before, isSaving } of placings) {
    const at = cards.findIndex(({ id }) => id === task.id)
    if (place !== column) {
      if (isSaving && at >= 0) cards.splice(at, 1)
      continue
    }
    if (at < 0 && !isSaving) continue
    const card = at < 0 ? task : cards.splice(at, 1)[0]!
    const next = before === null ? cards.length : cards.findIndex(({ id }) => id === before)
    cards.splice(next >= 0 ? next : Math.max(at, 0), 0, card)
  }
  return cards
}
