import type { InputOf } from '#common/core/functions.ts'
import { mayUseField } from '#common/crm/governance/fieldAccess.ts'
import type { CategoryFacets, productCategoryFacets } from '#common/crm/products/functions.ts'
import { categoryPath, withSubcategories } from '#common/crm/properties/categoryPath.ts'
import { notFound } from '#server/core/errors.ts'
import type { Reading } from '#server/core/feature.ts'
import { listOwnFields } from '#server/crm/properties/shared/ownValues.ts'

/** How many products have each category. Their values are counted, and no product is read for it. */
export async function countCategories(
  { property_id, filters: { text, ...query } }: InputOf<typeof productCategoryFacets>,
  c: Reading,
): Promise<CategoryFacets> {
  const categories = (await listOwnFields(c)).filter(
    each =>
      each.own!.schema.catalogRole === 'CATEGORY' &&
      each.uses.includes('filter') &&
      mayUseField(c.caller.permissions, each, 'read'),
  )
  const field = categories.find(({ own }) => own!.id === property_id)
  if (!field) throw notFound()
  const [all, saved] = await Promise.all([
    c.group('CrmProduct', { query, text }),
    c.asSystem.group('CrmPropertyValue', {
      query: { property_id },
      by: ['value'],
      of: { field: 'target_id', kind: 'CrmProduct', query, text },
    }),
  ])
  const counts = new Map(saved.map(({ by: [value], count }) => [value, count]))
  const countOf = (options: readonly string[]) => options.reduce((sum, each) => sum + (counts.get(each) ?? 0), 0)
  const { schema } = field.own!
  const options = schema.options ?? []
  const total = all[0]?.count ?? 0
  const known = countOf([...counts.keys()])
  const [current, savedNull] = [countOf(options), countOf([''])]
  return {
    total,
    current,
    savedNull,
    missing: total - known,
    stale: known - current - savedNull,
    options: options.map(value => ({
      value,
      path: categoryPath(schema, value),
      exact: countOf([value]),
      subtree: countOf(withSubcategories(schema, value)),
    })),
  }
}
