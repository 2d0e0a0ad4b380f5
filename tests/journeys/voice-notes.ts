import type { Locator } from 'playwright-core'
import { test } from 'vitest'
import { dropFiles } from '#tests/dropFiles.ts'
import { ask, visit } from '#tests/journey.ts'
import { taskEdit } from '#tests/taskEdit.ts'

/** A finger comes down on something, and stays there. */
async function touch(place: Locator) {
  const { x, y, width, height } = (await place.boundingBox())!
  const device = await place.page().context().newCDPSession(place.page())
  const at = (right: number, down: number) => [{ x: x + width / 2 + right, y: y + height / 2 + down }]
  await device.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: at(0, 0) })
  return {
    move: (right: number, down: number) =>
      device.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: at(right, down) }),
    end: () => device.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] }),
  }
}

test('somebody speaks, listens and sends it, and it plays on while its listener scrolls away and leaves', async () => {
  const ada = await visit('about:blank', { person: 'ada' })
  const { channel } = (await ask(ada, 'ada', '/functions/createDM', { userId: 'bea@example.com' })).data
  await ada.goto(`/Chat?channel=${channel.id}`)
  await ada.getByRole('button', { name: 'Record voice note' }).click()
  await ada.getByText('0:03').waitFor()
  await ada.getByRole('button', { name: 'Stop recording and preview' }).click()
  await ada.getByRole('button', { name: 'Play recording preview' }).click()
  await ada.getByRole('button', { name: 'Pause recording preview' }).click()

  // What cannot be sent stays, and can be sent again.
  await ada.route('**/api/uploads', route => route.abort())
  await ada.getByRole('button', { name: 'Send voice note' }).click()
  await ada.getByText('Voice upload failed. Your recording is kept; try again.').waitFor()
  await ada.unroute('**/api/uploads')
  await ada.getByRole('button', { name: 'Send voice note' }).click()
  await ada.getByRole('button', { name: 'Play Ada' }).waitFor()

  const bea = await visit(`/Chat?channel=${channel.id}`, { person: 'bea' })
  await bea.getByRole('button', { name: 'Play Ada' }).click()
  const player = bea.getByRole('region', { name: 'Voice message player' })
  await player.getByRole('button', { name: 'Pause' }).click()
  await player.getByRole('button', { name: 'Playback speed' }).click()
  await player.getByText('1.5×').waitFor()
  await bea.getByRole('link', { name: 'Inbox' }).first().click()
  await player.getByText('Ada').waitFor()
  const position = player.getByRole('slider')
  await position.press('Home')
  await player.getByText('0:00 / 0:03').waitFor()
  await player.getByRole('button', { name: 'Play', exact: true }).click()
  await player.waitFor({ state: 'detached' }) // it is over
})

test('on a phone somebody speaks for as long as a finger stays, also below a task', async () => {
  const ada = await visit('about:blank', { person: 'ada', width: 390 })
  const list = await ask(ada, 'ada', '/entities/List', { name: 'Camping', space_id: 'studio' })
  await ask(ada, 'ada', '/tasks/tent/edits', taskEdit({ title: 'Tent', list_id: list.id }, 'create'))
  await ada.goto('/TaskPermalink?task_id=tent')
  await ada.getByRole('tab', { name: 'Activity' }).click()
  const button = ada.getByRole('button', { name: 'Record voice note' })
  const finger = await touch(button)
  await ada.getByText('Slide left to cancel').waitFor()
  await finger.move(-90, 0)
  await finger.end()
  await button.waitFor()

  const other = await touch(button)
  await ada.getByText('0:01').waitFor()
  await other.end()
  await ada.getByRole('button', { name: 'Send voice note' }).click()
  await ada.getByRole('log', { name: 'Activity' }).getByRole('button', { name: 'Play Ada' }).waitFor()
})

test('a piece of music is called what it says itself', async () => {
  const ada = await visit('about:blank', { person: 'ada' })
  const { channel } = (await ask(ada, 'ada', '/functions/createDM', { userId: 'ada@example.com' })).data
  await ada.goto(`/Chat?channel=${channel.id}`)
  const frame = (id: string, text: string) => `${id}\0\0\0${String.fromCharCode(text.length + 1)}\0\0\0${text}`
  const tags = frame('TIT2', 'Low tide') + frame('TPE1', 'The Rowers')
  const content = Buffer.from(
    `ID3\x03\0\0\0\0\0${String.fromCharCode(tags.length)}${tags}${'\0'.repeat(500)}`,
    'latin1',
  )
  const entry = ada.locator('.composer-entry').first()
  await dropFiles(entry, [{ name: 'track-01.mp3', type: 'audio/mpeg', content }])
  await ada.getByRole('button', { name: 'Send', exact: true }).click()
  await ada.getByText('Low tide').waitFor()
  await ada.getByText('The Rowers').waitFor()
})
