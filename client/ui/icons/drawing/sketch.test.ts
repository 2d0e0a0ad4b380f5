import { expect, test } from 'vitest'
import { applySketchStyle } from '#client/ui/icons/drawing/applySketchStyle.ts'
import { brushStrokePath } from '#client/ui/icons/drawing/brush.ts'
import { circleNode, pathNode, rectNode, toneLayer } from '#client/ui/icons/drawing/nodes.ts'
import { sketchPath, sketchRectPath } from '#client/ui/icons/drawing/sketchPath.ts'

test.each([
  ['a straight line bends', 'M6 12h12', ['M6 12Q12 12.54 18 12']],
  ['but never far', 'M0 0h20', ['M0 0Q10 0.7 20 0']],
  ['and a dot stays a dot', 'M7 11h.1', ['M7 11L7.1 11']],
  ['each part is a path', 'm8 16 8-8m-8 0h8v8', ['M8 16Q12.36 12.36 16 8', 'M8 8Q12 8.36 16 8Q15.64 12 16 16']],
  ['arcs keep their form', 'M4 4a2 2 0 0 1 2 2', ['M4 4A2 2 0 0 1 6 6']],
  ['a closed path that is back already', 'M1 1 1 2 1 1Z', ['M1 1Q0.955 1.5 1 2Q1.045 1.5 1 1L1 1Z']],
])('%s', (_, path, sketched) => expect(sketchPath(path)).toEqual(sketched))

test.each(['M0 0L1 1Z 2 2', '1 2', 'M1', 'M0 0X1 1'])('refuses the path %s', path =>
  expect(() => sketchPath(path)).toThrow(`Invalid Ririda path: ${path}`),
)

test('a box bulges, and its corners are never sharp', () => {
  expect(sketchRectPath(0, 0, 10, 20, 0.5)).toMatch(/^M1.4 0C4 -0.25 6.5 -0.25 8.6 0Q10 0 10 1.4/)
  expect(sketchRectPath(0, 0, 2, 8, 3)).toMatch(/^M1 0/)
})

test('a brush leaves round ends', () => {
  const outline = brushStrokePath([
    [4, 12],
    [20, 12],
  ])
  expect(outline).toMatch(/^M4 13L5.344 13L.*L20 13A1 1 0 0 0 20 11L.*L4 11A1 1 0 0 0 4 13Z$/)
})

const widths = (name: string, ...nodes: Parameters<typeof applySketchStyle>[1]) =>
  applySketchStyle(name, nodes).map(([, { strokeWidth }]) => strokeWidth)

test('lines of one icon differ in width, and those of a status do not', () => {
  const parts = pathNode('M1 1h9M1 5h9M1 9h9')
  expect(widths('home', parts, circleNode(5, 5, 3), rectNode(1, 1, 9, 9))).toEqual([1.7, 1.39, 1.9, 2.15, 1.85])
  expect(widths('home', circleNode(5, 5, 3), ['path', { d: 'M1 1h9', strokeWidth: 3 }], pathNode('M1 1h9'))).toEqual([
    1.7, 3, 2.15,
  ])
  expect(widths('statusHome', parts, toneLayer('M1 1h9Z'))).toEqual([2.1, undefined])
})
