/** Things by what they have in common, in the order in which they come. One that has several keys is in each of these groups. */
export function groupBy<Item>(items: readonly Item[], keyOf: (item: Item) => string | readonly string[]) {
  const groups = new Map<string, Item[]>()
  const add = (key: string, item: Item) => {
    const group = groups.get(key)
    if (group) group.push(item)
    else groups.set(key, [item])
  }
  for (const item of items) {
    const key = keyOf(item)
    if (typeof key === 'string') add(key, item)
    else for (const each of key) add(each, item)
  }
  return groups
}
