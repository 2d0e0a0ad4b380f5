/*
 * Checks that the changes of one person can be put on top of what another has saved meanwhile. A
 * table of cases runs through findBoardChanges and then applyBoardChanges, and a last test covers
 * the case without changes.
 */
import { expect, test } from 'vitest'
import { applyBoardChanges, findBoardChanges } from '#client/documents/boards/boardChanges.ts'
import type { BoardContent, MindMapContent, WhiteboardContent } from '#common/documents/boards/records.ts'

/**
 * All notes share y and size, so x alone decides whether two overlap.
 */
const note = (id: string, textRich: string, x = 0) => ({
  id,
  type: 'sticky' as const,
  x,
  y: 0,
  w: 200,
  h: 150,
  textRich,
})
const board = (...elements: WhiteboardContent['elements']): WhiteboardContent => ({ page: {}, elements })
const node = (id: string, parentId: string | null, text = id) => ({ id, parentId, text })
const map = (rootId: string | null, ...nodes: MindMapContent['nodes']): MindMapContent => ({ rootId, nodes })

// In the second case the note at 100 was added on free ground, so it gives way to theirs and lands
// at 320, 20 beyond the right edge at 300. The note at 810 already covered A when it was added,
// and stays. In the last case their root remains, and mine becomes its child.
test.each<[what: string, before: BoardContent, mine: BoardContent, theirs: BoardContent, both: BoardContent]>([
  [
    'each adds a note, and moves or writes the same one',
    board(note('a', 'Sails')),
    board(note('a', 'Sails', 50), note('m', 'Mine')),
    board(note('a', 'New sails'), note('t', 'Theirs')),
    board(note('a', 'New sails', 50), note('t', 'Theirs'), note('m', 'Mine')),
  ],
  [
    'each adds a note in the same place, and one covers something on purpose',
    board(note('a', 'A', 800)),
    board(note('a', 'A', 800), note('m', 'Mine', 100), note('n', 'On A', 810)),
    board(note('a', 'A', 800), note('t', 'Theirs', 100)),
    board(note('a', 'A', 800), note('t', 'Theirs', 100), note('m', 'Mine', 320), note('n', 'On A', 810)),
  ],
  [
    'both write in one note',
    board(note('a', '')),
    board(note('a', 'Ropes')),
    board(note('a', 'Oars')),
    board(note('a', 'Oars\nRopes')),
  ],
  [
    'one removes what the other changes',
    board(note('a', 'A'), note('b', 'B'), note('c', 'C')),
    board(note('b', 'B2')),
    board(note('a', 'A2'), note('c', 'C')),
    board(note('a', 'A2'), note('b', 'B2')),
  ],
  [
    'one removes a branch to which the other adds',
    map('r', node('r', null), node('b', 'r'), node('b1', 'b')),
    map('r', node('r', null)),
    map('r', node('r', null), node('b', 'r'), node('b1', 'b'), node('b2', 'b1')),
    map('r', node('r', null), node('b2', 'r')),
  ],
  [
    'both start a map',
    map(null),
    map('m', node('m', null), node('m1', 'm')),
    map('t', node('t', null)),
    map('t', node('t', null), node('m', 't'), node('m1', 'm')),
  ],
])('%s', (_, before, mine, theirs, both) => {
  // The changes come from before and mine, and theirs is met only when they are applied. Each case
  // has a change, so the result is not undefined.
  expect(applyBoardChanges(theirs, findBoardChanges(before, mine)!)).toEqual(both)
})

test('what was changed and changed back is no change', () => {
  // Two separate objects with equal values, so the comparison has to go by content and not by
  // identity.
  expect(findBoardChanges(board(note('a', 'A')), board(note('a', 'A')))).toBeUndefined()
})
