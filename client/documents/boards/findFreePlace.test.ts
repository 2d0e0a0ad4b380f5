import { expect, test } from 'vitest'
import { findFreePlace } from '#client/documents/boards/findFreePlace.ts'

const note = { x: 100, y: 100, w: 200, h: 150 }
const plane = { width: 5000, height: 3000 }
const wide = { left: 0, top: 0, width: 1000 }
const phone = { left: 0, top: 0, width: 390 }

test.each([
  ['on an empty board', [], wide, 100, 100],
  ['beside a note', [note], wide, 320, 100],
  ['below it on a phone', [note], phone, 100, 270],
  ['where the person looks', [note], { ...wide, left: 2000, top: 900 }, 2100, 1000],
  ['not beyond the edge', [], { ...wide, left: 4900, top: 2990 }, 4800, 2850],
  ['on a board that is full', [{ x: 0, y: 0, w: 5000, h: 3000 }], wide, 100, 100],
])('a new note lies free: %s', (_, others, seen, x, y) => {
  expect(findFreePlace(note, others, seen, plane)).toEqual({ x, y })
})
