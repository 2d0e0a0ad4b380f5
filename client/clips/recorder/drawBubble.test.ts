import { expect, test } from 'vitest'
import { cameraBubbleRect } from '#client/clips/recorder/drawBubble.ts'

test.each([
  [{ width: 1280, height: 720 }, 'bottom-right', { x: 976, y: 529, width: 281, height: 168 }],
  [{ width: 1280, height: 720 }, 'top-left', { x: 23, y: 23, width: 281, height: 168 }],
  [{ width: 800, height: 600 }, 'bottom-left', { x: 18, y: 450, width: 220, height: 132 }],
] as const)('on %o the camera stands at the %s', (size, corner, place) =>
  expect(cameraBubbleRect(size, corner)).toEqual(place),
)
