import { test } from 'vitest'
import { ask, visit } from '#tests/journey.ts'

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
  await player.getByText('1.5x').waitFor()
  await bea.getByRole('link', { name: 'Inbox' }).first().click()
  await player.getByText('Ada').waitFor()
  const position = player.getByRole('slider')
  await position.press('Home')
  await player.getByText('0:00 / 0:03').waitFor()
  await player.getByRole('button', { name: 'Play', exact: true }).click()
  await player.waitFor({ state: 'detached' }) // it is over
})
