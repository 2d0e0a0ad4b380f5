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
 * also say where they lie, as far as `around` knows that.
 */
export function nameApart(places: readonly Inner[], around: readonly Named[]) {
  const nameOf = new Map(around.map(({ id, name }) => [id, name]))
  const names = new Map<string, string>()
  for (const [name, alike] of groupBy(places, place => place.name)) {
    const within = alike.map(({ space_id, folder_id }) =>
      [folder_id, space_id].flatMap(id => nameOf.get(id ?? '') ?? []),
    )
    const isEnough = new Set(within.map(([nearest]) => nearest)).size === alike.length
    alike.forEach(({ id }, at) => {
      const said = alike.length === 1 ? [] : isEnough ? within[at]!.slice(0, 1) : within[at]!
      names.set(id, [name, ...said].join(' · '))
    })
  }
  return names
}
