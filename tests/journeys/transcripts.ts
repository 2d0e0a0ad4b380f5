import { writeFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Page } from 'playwright-core'
import { onTestFinished, test } from 'vitest'
import { launchBrowser, openPage, openServer } from '#tests/app.ts'
import { ask, makeFolder, visit } from '#tests/journey.ts'
import { startModelServer } from '#tests/modelServer.ts'

/** Somebody says a sentence, and is quiet for a while. */
function recordSentence() {
  const rate = 16_000
  const samples = Int16Array.from({ length: rate * 3.5 }, (_, at) => {
    const seconds = at / rate
    const syllable = Math.max(0, Math.sin(seconds * 2 * Math.PI * 2.5))
    return seconds < 1.6 ? 12_000 * syllable * Math.sin(seconds * 2 * Math.PI * 220) : 0
  })
  const size = samples.byteLength
  const head = Uint32Array.of(0, size + 36, 0, 0, 16, 0x1_0001, rate, rate * 2, 0x10_0002, 0, size)
  const wave = Buffer.concat([Buffer.from(head.buffer), Buffer.from(samples.buffer)])
  for (const [at, word] of Object.entries({ 0: 'RIFF', 8: 'WAVEfmt ', 36: 'data' })) wave.write(word, Number(at))
  const file = join(makeFolder(), 'sentence.wav')
  writeFileSync(file, wave)
  return file
}

test('what is said in a call stands under whoever has said it, and becomes a task that the summary names', async () => {
  const model = await startModelServer({
    heard: 'Please order the new chairs.',
    think: () => ({ answer: { summary: 'The office gets new furniture.' } }),
  })
  onTestFinished(model.stop)
  const server = await openServer({ ...model.settings, PREVIEW_ACCOUNTS: 'ada@example.com' })
  onTestFinished(() => server.stop())
  const browser = await launchBrowser({ isBrief: true, voice: recordSentence() })
  onTestFinished(() => browser.close())
  const [ada, bea] = await Promise.all(['ada', 'bea'].map(person => openPage(browser, server.address, { person })))
  const { channel } = (await ask(ada!, 'ada', '/functions/createDM', { userId: 'bea@example.com' })).data
  await ask(ada!, 'ada', '/entities/List', { name: 'Office', space_id: 'studio' })
  for (const page of [ada!, bea!]) await page.goto(`/Chat?channel=${channel.id}`)
  await ada!.getByRole('button', { name: 'Voice call' }).click()
  await bea!.getByRole('button', { name: 'Answer' }).click()
  await ada!.getByRole('button', { name: 'Turn microphone off' }).click()

  await ada!.getByRole('button', { name: 'Transcript', exact: true }).click()
  // What was said while the server could not be reached is not lost with the page.
  const sending = '**/functions/callTranscribeTurn'
  await ada!.route(sending, route => route.abort())
  const failed = ada!.waitForEvent('requestfailed', request => request.url().endsWith('callTranscribeTurn'))
  await ada!.getByRole('button', { name: 'Write down what is said' }).click()
  await failed
  await bea!.getByRole('button', { name: 'Turn microphone off' }).click()
  await bea!.getByText('Written down', { exact: true }).waitFor()
  await bea!.getByRole('button', { name: 'Transcript', exact: true }).click()
  await ada!.goto('about:blank')
  await ada!.unroute(sending)
  await ada!.goto('/Home')
  await ada!.getByRole('button', { name: 'Transcript', exact: true }).click()
  const said = (page: Page) => page.getByRole('log', { name: 'Transcript', exact: true }).getByRole('listitem').first()
  for (const page of [ada!, bea!]) await said(page).getByText('Please order the new chairs.').first().waitFor()
  await said(ada!).getByText('Bea').waitFor()

  await said(ada!).hover()
  await said(ada!).getByRole('button', { name: 'Create task' }).click()
  await ada!.getByRole('option', { name: 'Office' }).click()
  await ada!.getByRole('dialog').getByRole('button', { name: 'Create task' }).click()
  for (const page of [ada!, bea!]) await said(page).getByRole('button', { name: 'Task created' }).waitFor()
  await ada!.reload()
  await ada!.getByRole('button', { name: 'Transcript', exact: true }).click()
  await said(ada!).getByRole('button', { name: 'Task created' }).waitFor()

  await ada!.getByRole('toolbar', { name: 'Call' }).getByRole('button', { name: 'Ask Orlek' }).click()
  await ada!.getByRole('button', { name: 'Summarize now' }).click()
  const summary = ada!.getByRole('complementary', { name: 'Conversation with Orlek' }).getByRole('log')
  await summary.getByText('The office gets new furniture.').waitFor()
  await summary.getByRole('link', { name: 'Please order the new chairs.' }).waitFor()
})

test('a recording of a meeting is written down when somebody asks for it, and plays from any word', async () => {
  const model = await startModelServer({ heard: 'The door is still broken.' })
  onTestFinished(model.stop)
  const server = await openServer(model.settings)
  onTestFinished(() => server.stop())
  const ada = await visit('about:blank', { person: 'ada' }, server)
  const plan = { request_id: crypto.randomUUID(), mode: 'LINK', title: 'Repairs' }
  const { meeting } = (await ask(ada, 'ada', '/functions/openMeeting', plan)).data
  await ada.goto(`/Meet?meeting=${meeting.id}`)
  const room = ada.getByRole('article', { name: 'Repairs' })
  await room.getByRole('button', { name: 'Start' }).click()
  await ada.getByRole('button', { name: 'Join call' }).click()
  await ada.getByRole('button', { name: 'Record the call' }).click()
  // The page behind the call names it so from the start, but the call itself only after the countdown.
  await ada
    .getByRole('status')
    .filter({ hasText: /^Recording$/ })
    .waitFor()
  await ada.waitForTimeout(1_000)
  await ada.getByRole('button', { name: 'Stop recording' }).click()
  await ada.getByText('The recording is on its way').waitFor()
  await ada.getByRole('button', { name: 'Hang up' }).click()

  await room.getByRole('region', { name: 'Recordings' }).getByRole('button', { name: 'Open', exact: true }).click()
  const viewer = ada.getByRole('dialog')
  await viewer.getByRole('button', { name: 'Write down what is said' }).click()
  await viewer.getByRole('button', { name: 'The door is still broken.' }).click()
  await viewer.getByRole('button', { name: 'Pause' }).waitFor()
})
