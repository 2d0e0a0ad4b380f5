/*
 * Pins down how a stored order of sections is read and how moving one rearranges it.
 */
import { expect, test } from 'vitest'
import { moveSection, readSectionOrder } from '#client/shell/home/HomePanels.tsx'

test('sections stand as somebody has put them, and new ones follow', () => {
  // The unknown name is dropped and the doubled one counts once; the missing three follow in their
  // default order.
  expect(readSectionOrder(['direct', 'weather', 'direct'])).toEqual(['direct', 'recents', 'spaces', 'channels'])
  expect(readSectionOrder('direct')).toEqual(['recents', 'spaces', 'channels', 'direct'])
})

test('a section takes the place of the one on which it is dropped', () => {
  const order = readSectionOrder(null)
  // Moving down lands behind the target, moving up lands before it.
  expect(moveSection(order, 'recents', 'channels')).toEqual(['spaces', 'channels', 'recents', 'direct'])
  expect(moveSection(order, 'direct', 'spaces')).toEqual(['recents', 'direct', 'spaces', 'channels'])
})
