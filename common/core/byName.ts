const dictionary = new Intl.Collator(undefined, { numeric: true })

interface Named {
  name?: string | null
  title?: string | null
}

/** Sorts by name as people count: "Week 2" comes before "Week 10". */
export const byName = (one: Named, other: Named) =>
  dictionary.compare(one.name || one.title || '', other.name || other.title || '')
