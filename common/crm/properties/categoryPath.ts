import type { PropertySchema } from '#common/crm/properties/records.ts'

/** No category lies deeper, unless its parents go in a circle. */
const DEEPEST = 12

/** A category with those around it, the outermost first. */
export function categoryPath({ categoryParents }: Pick<PropertySchema, 'categoryParents'>, option: string | null) {
  if (!option) return '—'
  const path = [option]
  while (path.length <= DEEPEST && categoryParents && Object.hasOwn(categoryParents, path[0]!))
    path.unshift(categoryParents[path[0]!]!)
  return path.join(' / ')
}

/** A category with all that lie in it, however deep. */
export function withSubcategories({ options = [], categoryParents }: PropertySchema, category: string) {
  const found = new Set([category])
  // Each goes through the categories once for each level.
  for (let size = 0; size < found.size;) {
    size = found.size
    for (const option of options) {
      const parent = categoryParents && Object.hasOwn(categoryParents, option) && categoryParents[option]
      if (parent && found.has(parent)) found.add(option)
    }
  }
  return [...found]
}
