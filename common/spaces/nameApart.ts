import { groupBy } from '#common/core/groupBy.ts'

interface Named {
  id: string
  name: string
}
interface Inner extends Named {
  space_id: string
  folder_id?: string | null
}

/**
 * What lists or folders are called side by side, by their ids. Every customer may have its "Delivery": those that share a name
 * also say in which folder they lie, or in which space if that tells them apart, or both. `around` has the names of these.
 */
export function nameApart(places: readonly Inner[], around: readonly Named[]) {
  const nameOf = new Map(around.map(({ id, name }) => [id, name]))
  const names = new Map<string, string>()
  for (const [name, alike] of groupBy(places, place => place.name)) {
    const within = alike.map(({ space_id, folder_id }) =>
      [folder_id, space_id].flatMap(id => nameOf.get(id ?? '') ?? []),
    )
    const ways = [() => [], (path: string[]) => path.slice(0, 1), (path: string[]) => path.slice(-1)]
    const say = ways.find(way => new Set(within.map(path => way(path).join())).size === alike.length)
    alike.forEach(({ id }, at) => names.set(id, [name, ...(say?.(within[at]!) ?? within[at]!)].join(' · ')))
  }
  return names
}
