import type { RecordOf } from '#common/core/records.ts'
import { filterTexts, type ViewFilter } from '#common/tasks/views/savedViews.ts'
import type { Changing } from '#server/core/feature.ts'

type List = RecordOf<'List'>
type Offered = (list: List) => readonly { value?: string | null }[]

interface Replacing {
  field: 'status_id' | 'priority'
  /** Which value has taken the place of which. */
  replacements: Readonly<Record<string, string>> | null | undefined
  keyOf: (value: unknown) => string
  /** What the tasks of a list could have until now, and what they can have from now on. */
  before: Offered
  after: Offered
}

const all = { limit: 10_000 }

/**
 * Saved views that filter by a status or a priority that was replaced ask for the one in its place too, unless another list in which they
 * look goes on with it.
 */
export async function followInViews(c: Changing, { field, replacements, keyOf, before, after }: Replacing) {
  const replaced = Object.entries(replacements ?? {})
  if (!replaced.length) return
  const isAbout = (filter: ViewFilter) => filter.field === field
  const views = (await c.asSystem.list('View', all)).filter(view => view.config_json.filters?.some(isAbout))
  if (!views.length) return
  const lists = (await c.asSystem.list('List', all)).filter(list => !list.is_archived)
  const gone = replaced.map(([name, next]) => {
    const key = keyOf(name)
    const having = (offered: Offered) => lists.filter(list => offered(list).some(({ value }) => keyOf(value) === key))
    return { key, next, had: having(before), have: having(after) }
  })
  for (const { id, scope_type, scope_id, config_json } of views) {
    const isInside = (list: List) =>
      scope_type === 'WORKSPACE' || [list.id, list.folder_id, list.space_id].includes(scope_id)
    const here = gone.filter(({ had, have }) => had.some(isInside) && !have.some(isInside))
    const follow = (filter: ViewFilter) => {
      const texts = filterTexts(filter)
      const keys = texts.map(keyOf)
      const added = here.flatMap(({ key, next }) => (keys.includes(key) && !keys.includes(keyOf(next)) ? next : []))
      return isAbout(filter) && added.length ? { ...filter, value: [...new Set([...texts, ...added])] } : filter
    }
    const filters = config_json.filters!.map(follow)
    if (filters.some((filter, at) => filter !== config_json.filters![at]))
      await c.asSystem.update('View', id, { config_json: { ...config_json, filters } })
  }
}
