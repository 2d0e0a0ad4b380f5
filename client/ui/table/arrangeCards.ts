/** Where somebody has put a card. */
export interface Placing<Card extends { id: string } = { id: string }> {
  card: Card
  column: string
  /** The card that came after it, or null at the end. */
  before: string | null
  /** What the card stands for does not say so itself yet. */
  isSaving: boolean
}

/**
 * The cards of a column as somebody has laid them. Which cards are in it what they stand for says itself, but for those that
 * are being saved: they are where they were put.
 */
export function arrangeCards<Card extends { id: string }>(
  column: string,
  latest: readonly Card[],
  placings: readonly Placing<Card>[],
) {
  const cards = [...latest]
  for (const { card: placed, column: place, before, isSaving } of placings) {
    const at = cards.findIndex(({ id }) => id === placed.id)
    if (place !== column) {
      if (isSaving && at >= 0) cards.splice(at, 1)
      continue
    }
    if (at < 0 && !isSaving) continue
    const card = at < 0 ? placed : cards.splice(at, 1)[0]!
    const next = before === null ? cards.length : cards.findIndex(({ id }) => id === before)
    cards.splice(next >= 0 ? next : Math.max(at, 0), 0, card)
  }
  return cards
}
