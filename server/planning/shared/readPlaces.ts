import { nameApart } from '#common/spaces/nameApart.ts'
import type { Reading } from '#server/core/feature.ts'
import { ALL } from '#server/planning/reportScopes.ts'

/** The lists and spaces that somebody sees: what each is called, and in which space a list lies. */
export async function readPlaces(c: Pick<Reading, 'list'>) {
  const [lists, folders, spaces] = await Promise.all([
    c.list('List', { limit: ALL }),
    c.list('Folder', { limit: ALL }),
    c.list('Space', { limit: ALL }),
  ])
  return {
    listNames: nameApart(lists, [...spaces, ...folders]),
    spaceNames: new Map(spaces.map(({ id, name }) => [id, name])),
    spaceOf: new Map(lists.map(({ id, space_id }) => [id, space_id])),
  }
}
