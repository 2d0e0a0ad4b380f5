import { expect, test } from 'vitest'
import { effectiveWidgetSize, fillRowWidgets, moveWidget } from '#common/dashboards/simple/widgets.ts'
import { defaultHomeWidgets } from '#common/dashboards/simpleHome.ts'

const widgets = (...sizes: [id: string, width: number, height: number][]) =>
  sizes.map(([id, width, height]) => ({ id, width, height }))

test.for([
  ['a small meeting beside a half', widgets(['meet', 1, 2], ['tasks', 2, 2], ['clips', 3, 2]), ['meet']],
  ['no other small one', widgets(['clips', 1, 2], ['tasks', 2, 2]), []],
  ['not in a full row', widgets(['inbox', 1, 2], ['clips', 1, 2], ['chat', 1, 2]), []],
  // The clock stands above the inbox, and beside that there is room for two more.
  [
    'not below a half',
    widgets(['tasks', 2, 3], ['meet', 2, 2], ['clock', 2, 1], ['inbox', 1, 2], ['chat', 1, 2], ['clips', 1, 2]),
    [],
  ],
  ['beside one that is higher', widgets(['tasks', 2, 3], ['inbox', 1, 2], ['meet', 1, 1]), ['inbox', 'meet']],
  ['twice with what everybody begins with', defaultHomeWidgets, ['inbox', 'meet']],
] as const)('fills the row: %s', ([, shown, filling]) => {
  expect([...fillRowWidgets(shown, false)]).toEqual(filling)
  expect([...fillRowWidgets(shown, true)]).toEqual([])
})

test('a widget takes the place of another, before or behind it', () => {
  const page = widgets(['a', 1, 1], ['b', 1, 1], ['c', 1, 1])
  const order = (id: string, target: string) =>
    moveWidget(page, id, target)
      .map(widget => widget.id)
      .join('')
  expect([order('a', 'c'), order('c', 'a'), order('a', 'a'), order('a', 'gone')]).toEqual(['bca', 'cab', 'abc', 'abc'])
})

test('on a phone a widget is as wide as half of it or all, or as its owner has said', () => {
  const [wide] = widgets(['tasks', 3, 2])
  expect(effectiveWidgetSize(wide!, true)).toEqual({ width: 2, height: 2 })
  expect(effectiveWidgetSize({ ...wide!, mobile: { width: 1, height: 3 } }, true)).toEqual({ width: 1, height: 3 })
  expect(effectiveWidgetSize({ ...wide!, mobile: { width: 1, height: 3 } }, false)).toEqual({ width: 3, height: 2 })
})
