import type { Browser } from 'playwright-core'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { launchBrowser, type Server, startServer } from '#tests/app.ts'
import { ask, visit } from '#tests/journey.ts'
import { startModelServer } from '#tests/modelServer.ts'
import { senses } from '#tests/senses.ts'
import { startVoice } from '#tests/voice.ts'

let browser: Browser
let model: Awaited<ReturnType<typeof startModelServer>>
let server: Server
const sentences: string[] = []
beforeAll(async () => {
  browser = await launchBrowser()
  const { answerVoice } = await startVoice(browser, { hears: sentences })
  model = await startModelServer({
    answerVoice,
    think: ({ text, results }) =>
      results.length
        ? { answer: { answer: 'Shall I add this task?' } }
        : { create_task: { title: text.replace('Please add ', ''), list_id: 'list' } },
  })
  server = await startServer({ ...model.settings, PREVIEW_ACCOUNTS: 'ada@example.com' })
})
afterAll(async () => {
  await browser?.close()
  await server?.stop()
  model?.stop()
})

test('what somebody says to the assistant becomes a proposal on the screen, and a task when they confirm it', async () => {
  sentences.splice(0, 9, 'Please add Order rope')
  const ada = await visit('/Home', { person: 'ada' }, server)
  await ask(ada, 'ada', '/entities/List', { id: 'list', name: 'Boats', space_id: 'studio' })
  await ada.getByRole('button', { name: 'Ask Orlek' }).click()
  await ada.getByRole('button', { name: 'Talk with Orlek' }).click()
  await ada.getByText('Shall I add this task?').waitFor()
  await ada.getByRole('button', { name: 'Confirm and run' }).click()
  await ada.getByText('Completed').waitFor()
  await ada.getByRole('button', { name: 'End the conversation' }).click()
  await ada.goto('/ListView?list_id=list')
  await ada.getByText('Order rope').waitFor()
})

test('the assistant comes to a meeting, is heard by all, and leaves as soon as a guest wants that', async () => {
  sentences.splice(0, 9)
  const ada = await visit('about:blank', { person: 'ada' }, server)
  const meeting = { request_id: crypto.randomUUID(), mode: 'INSTANT', title: 'Plan' }
  const { meeting_code } = (await ask(ada, 'ada', '/functions/openMeeting', meeting)).data.meeting
  await ada.goto(`/m/${meeting_code}`)
  await ada.getByRole('button', { name: 'Join the meeting' }).click()
  await ada.getByRole('button', { name: 'Ask Orlek to join' }).click()
  await ada.getByText('Orlek is listening').waitFor()
  const guest = await visit(`/m/${meeting_code}`, {}, server)
  await guest.getByLabel('Your name').fill('Gast')
  await guest.getByRole('button', { name: 'Join the meeting' }).click()
  await guest.getByText('Orlek is listening').waitFor()
  await ada.getByRole('button', { name: 'Turn microphone off' }).click()
  await expect.poll(async () => (await senses(guest)).isHeard, { timeout: 20_000 }).toBe(true)

  await guest.getByRole('button', { name: 'Send Orlek away' }).click()
  await guest.getByText('Orlek is listening').waitFor({ state: 'hidden' })
  await ada.getByRole('button', { name: 'Ask Orlek to join' }).waitFor()
})
