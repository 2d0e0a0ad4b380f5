import { type Language, pickLanguageText } from '#common/core/text/language.ts'
import { spacesForForms } from '#common/forms/spacesForForms.ts'
import { isListInUse } from '#common/spaces/putAway.ts'
import type { Changing } from '#server/core/feature.ts'
import { readPutAway } from '#server/planning/shared/readPutAway.ts'

/** The first form list in which the caller may make forms. If there is none, they get one in a space in which they may, if there is such a space. */
export async function findFormList(c: Changing, language: Language): Promise<string | undefined> {
  const putAway = await readPutAway(c)
  for (const list of await c.list('List', { query: { list_type: 'form' }, sort: 'name' }))
    if (isListInUse(list, putAway) && (await c.holds('List', list.id, 'EDIT'))) return list.id
  const name = pickLanguageText(language, 'Forms', 'فرم‌ها', 'Formlar')
  for (const { id: space_id } of spacesForForms(await c.list('Space', { sort: '-created_date' })))
    if (await c.holds('Space', space_id, 'EDIT'))
      return (await c.create('List', { name, space_id, list_type: 'form', icon: 'Clipboard' })).id
  return undefined
}
