import { type Language, pickLanguageText } from '#common/core/text/language.ts'
import type { Changing } from '#server/core/feature.ts'

/** The first form list in which the caller may make forms. If there is none, they get one in their first space, if they have that. */
export async function findFormList(c: Changing, language: Language) {
  for (const list of await c.list('List', { query: { list_type: 'form' }, sort: 'name' }))
    if (!list.is_archived && (await c.holds('List', list.id, 'EDIT'))) return list.id
  const [space] = await c.list('Space', { sort: '-created_date', limit: 1 })
  if (!space) return
  const name = pickLanguageText(language, 'Forms', 'فرم‌ها', 'Formlar')
  return (await c.create('List', { name, space_id: space.id, list_type: 'form', icon: 'Clipboard' })).id
}
