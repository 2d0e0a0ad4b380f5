interface Reading<Item> {
  keyOf: (item: Item) => string
  /** All that people can change about one. */
  lookOf: (item: Item) => string
}

/**
 * What a person has made of the items `before`, with all that others have done to these meanwhile (`theirs`). What the person has
 * changed stays as they have it.
 */
export function mergeItems<Item>(
  before: readonly Item[],
  own: readonly Item[],
  theirs: readonly Item[],
  { keyOf, lookOf }: Reading<Item>,
) {
  const find = (items: readonly Item[], item: Item) => items.find(each => keyOf(each) === keyOf(item))
  const kept = own.flatMap(item => {
    const earlier = find(before, item)
    return earlier && lookOf(earlier) === lookOf(item) ? (find(theirs, item) ?? []) : item
  })
  return [...kept, ...theirs.filter(item => !find(before, item) && !find(own, item))]
}
