import { expect, test } from 'vitest'
import { layOutMap, nextOrder, withoutBranch } from '#client/documents/boards/layOutMap.ts'

const node = (id: string, parentId: string | null, order = 0) => ({ id, parentId, order, text: id })
const nodes = [
  node('r', null),
  node('c', 'r', 4),
  node('a', 'r', 1),
  node('b', 'r', 2),
  node('a1', 'a', 1),
  node('a2', 'a', 2),
]

test('each node stands before its children, and in their middle', () => {
  const place = (...collapsed: string[]) =>
    layOutMap({ rootId: 'r', nodes }, new Set(collapsed)).placed.map(({ node: { id }, level, row }) => [id, level, row])
  expect(place()).toEqual([
    ['r', 0, 1.75],
    ['a', 1, 0.5],
    ['a1', 2, 0],
    ['a2', 2, 1],
    ['b', 1, 2],
    ['c', 1, 3],
  ])
  expect(place('a').map(([id]) => id)).toEqual(['r', 'a', 'b', 'c'])
  const loop = { rootId: 'x', nodes: [node('x', 'y'), node('y', 'x')] }
  expect(layOutMap(loop, new Set()).placed).toHaveLength(2)
})

test('a new child comes last, and a branch goes as a whole', () => {
  expect([nextOrder(nodes, 'r'), nextOrder(nodes, 'b')]).toEqual([5, 1])
  expect(withoutBranch(nodes, 'a').map(({ id }) => id)).toEqual(['r', 'c', 'b'])
})
