import type { InputOf } from '#common/core/functions.ts'
import type { Page } from '#common/core/search.ts'
import type { PastPropertyValue, readPropertyHistory } from '#common/crm/properties/functions.ts'
import { notFound } from '#server/core/errors.ts'
import type { Reading } from '#server/core/feature.ts'
import { nameHeld } from '#server/crm/properties/nameHeld.ts'
import { readOwnValues } from '#server/crm/properties/shared/ownValues.ts'

export async function readHistory(
  { target_kind, target_id, property_id, after }: InputOf<typeof readPropertyHistory>,
  c: Reading,
): Promise<Page<PastPropertyValue>> {
  const own = (await readOwnValues(target_kind, [await c.get(target_kind, target_id)], c)).get(target_id)!
  const field = [...own.fields, ...own.retired].find(({ own }) => own!.id === property_id)
  const stored = own.stored.get(property_id)
  if (!field || !stored) throw notFound()
  const [page, versions] = await Promise.all([
    c.asSystem.history('CrmPropertyValue', stored.id, { after, limit: 20 }),
    c.asSystem.list('CrmPropertyVersion', {
      query: { definition_id: property_id },
      sort: '-updated_date',
      limit: 1000,
    }),
  ])
  // One that is published never changes again.
  const published = versions.filter(({ version }) => version)
  const held = page.rows.map(({ changed }) => ({ field, value: changed.value?.to }))
  const nameOf = await nameHeld(held, c)
  return {
    ...page,
    rows: page.rows.map((past, at) => {
      const { version, type } = published.find(each => each.updated_date <= past.created_date) ?? {}
      return { ...past, ...nameOf(held[at]!), ...(version && type && { definition: { version, type } }) }
    }),
  }
}
