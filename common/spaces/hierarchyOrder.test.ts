import { expect, test } from 'vitest'
import { compareHierarchyOrder } from '#common/spaces/hierarchyOrder.ts'

test('places stand as people have put them, and the others follow by name', () => {
  const places = [
    { name: 'Zoo 10' },
    { name: 'Zoo 9' },
    { title: 'Art' },
    { name: 'Second', sidebar_order: 2 },
    { name: 'First', sidebar_order: null, order: 1 },
    { name: 'Both', sidebar_order: 2 },
  ]
  const names = places.toSorted(compareHierarchyOrder).map(({ name, title }) => name ?? title)
  expect(names).toEqual(['First', 'Both', 'Second', 'Art', 'Zoo 9', 'Zoo 10'])
})
