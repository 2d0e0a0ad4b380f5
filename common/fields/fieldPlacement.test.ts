import { expect, test } from 'vitest'
import type { CustomField } from '#common/fields/customFields.ts'
import { copyCustomFields } from '#common/fields/fieldPlacement.ts'

const field = (id: string, list: string, more: Partial<CustomField> = {}) =>
  ({ id, name: id, key: id, field_type: 'number', location_type: 'list', location_id: list, ...more }) as CustomField

test('a calculated field comes with the numbers that it needs, but for those that its new place has', () => {
  const formula = { op: 'MULTIPLY', args: [{ property: 'price' }, { property: 'amount' }] } as const
  const total = field('total', 'shop', { field_type: 'formula', config: { formula } as never })
  const placed = [field('price-copy', 'fair', { key: 'price', source_field_id: 'price' })]
  const known = [total, field('price', 'shop'), field('amount', 'shop'), ...placed]
  let ids = 0
  const context = { workspaceId: 'w', listId: 'fair' }
  const copies = copyCustomFields([total], { context, placed, known, newId: () => `new-${++ids}` })
  expect(copies.map(({ name }) => name)).toEqual(['amount', 'total'])
  expect(copies[1]!.config?.formula).toMatchObject({
    args: [
      { property: 'price-copy', key: 'price' },
      { property: copies[0]!.id, key: 'amount' },
    ],
  })
})
