import { expect, test } from 'vitest'
import { layoutMobileMessageMenu } from '#client/chat/message/messageMenu/layoutMobileMessageMenu.ts'

const safe = { top: 20, bottom: 20, left: 8, right: 8 }
const layOut = (source: object, viewport: object = {}, isAtRight = false) =>
  layoutMobileMessageMenu({
    source: { left: 60, top: 300, width: 200, height: 40, ...source },
    viewport: { left: 0, top: 0, width: 390, height: 844, ...viewport },
    safe,
    isAtRight,
    actionHeight: 100,
  })

test('a message stays where it is if there is room around it', () => {
  expect(layOut({})).toEqual({
    reactions: { left: 38, top: 246, width: 344, height: 46 },
    preview: { left: 60, top: 300, width: 200, height: 40 },
    actions: { left: 60, top: 348, width: 224, height: 100 },
    scale: 1,
    cropped: false,
  })
})

test.each([
  ['at the top', { top: 0 }, {}, false],
  ['at the bottom', { top: 820 }, {}, true],
  ['higher than the window', { top: -500, height: 3000 }, {}, false],
  ['wider than the window', { width: 640, left: -20 }, {}, true],
  ['with the keyboard open', {}, { height: 260 }, false],
])('a message %s has its menu within the window', (_, source, viewport, isAtRight) => {
  const { reactions, preview, actions } = layOut(source, viewport, isAtRight)
  const { height = 844 } = viewport as { height?: number }
  for (const box of [reactions, preview, actions]) {
    expect(box.left).toBeGreaterThanOrEqual(safe.left)
    expect(box.left + box.width).toBeLessThanOrEqual(390 - safe.right)
    expect(box.height).toBeGreaterThan(16)
  }
  expect(reactions.top).toBeGreaterThanOrEqual(safe.top)
  expect(preview.top).toBeGreaterThanOrEqual(reactions.top + reactions.height)
  expect(actions.top).toBeGreaterThanOrEqual(preview.top + preview.height)
  expect(actions.top + actions.height).toBeLessThanOrEqual(height - safe.bottom + 0.001)
})
