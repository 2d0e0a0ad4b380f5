import type { Locator } from 'playwright-core'

/** A finger pushes something to the side. */
export async function swipe(row: Locator, distance: number) {
  const { x, y, width, height } = (await row.boundingBox())!
  const touch = await row.page().context().newCDPSession(row.page())
  const at = (moved: number) => [{ x: x + (distance < 0 ? width - 40 : 40) + moved, y: y + height / 2 }]
  await touch.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: at(0) })
  for (const part of [0.1, 0.5, 1])
    await touch.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: at(distance * part) })
  await touch.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}
