/** A status or a priority. */
interface Value {
  value?: string | null
  replaces?: readonly string[] | null
}

/**
 * Whoever still names a value that is gone, such as a rule, means the one that has got its tasks, until there is one with this key again,
 * or another one gets them. `before`: what the place has gone by until now. What values bring along from elsewhere, as from a template,
 * was replaced there.
 */
export function withReplaced<V extends Value>(
  values: readonly V[],
  before: readonly Value[],
  replacements: Readonly<Record<string, string>> | null | undefined,
  keyOf: (value: unknown) => string,
): V[] {
  const successors = new Map(Object.entries(replacements ?? {}).map(([gone, next]) => [keyOf(gone), keyOf(next)]))
  const there = new Set(values.map(({ value }) => keyOf(value)))
  const replacedBy = (key: string) => before.find(({ value }) => keyOf(value) === key)?.replaces ?? []
  return values.map(each => {
    const key = keyOf(each.value)
    const gone = [...successors.keys()].filter(name => successors.get(name) === key)
    const earlier = replacedBy(key).filter(name => !successors.has(name))
    const replaces = new Set([...earlier, ...gone, ...gone.flatMap(replacedBy)].filter(name => !there.has(name)))
    const { replaces: _, ...plain } = each
    return (replaces.size ? { ...plain, replaces: [...replaces] } : plain) as V
  })
}
