let dictionary: Intl.Collator | undefined // made when first needed: that takes a while

interface Named {
  name?: string | null
  title?: string | null
}

/** Sorts by name as people count: "Week 2" comes before "Week 10". */
export function byName(one: Named, other: Named) {
  dictionary ??= new Intl.Collator(undefined, { numeric: true })
  return dictionary.compare(one.name || one.title || '', other.name || other.title || '')
}
