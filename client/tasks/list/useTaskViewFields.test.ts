import { expect, test } from 'vitest'
import { columnsApart } from '#client/tasks/list/useTaskViewFields.ts'
import type { CustomField } from '#common/fields/customFields.ts'

test('where two lists have a field of one name, each column says from which list it is', () => {
  const field = (id: string, name: string, location_id: string) =>
    ({ id, name, location_id, field_type: 'text', location_type: 'list' }) as CustomField
  const fields = [field('1', 'Budget', 'camp'), field('2', 'Area', 'camp'), field('3', 'Budget', 'trip')]
  const places = new Map([
    ['camp', 'Camping'],
    ['trip', 'Trips'],
  ])
  expect(columnsApart(fields, places).map(({ en }) => en)).toEqual(['Budget · Camping', 'Area', 'Budget · Trips'])
})
