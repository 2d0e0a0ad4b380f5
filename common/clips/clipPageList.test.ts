import { expect, test } from 'vitest'
import { clipPageList } from '#common/clips/clipPageList.ts'

test.each([
  [4, 2, [1, 2, 3, 4]],
  [10, 5, [1, 'ellipsis-4', 4, 5, 6, 'ellipsis-10', 10]],
  [10, 1, [1, 2, 'ellipsis-10', 10]],
  [6, 6, [1, 'ellipsis-5', 5, 6]],
])('of %i pages, page %i shows the way to its neighbours and to both ends', (count, current, buttons) => {
  expect(clipPageList(count, current)).toEqual(buttons)
})
