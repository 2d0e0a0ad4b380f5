import { once } from 'node:events'
import { type AddressInfo, createServer } from 'node:net'
import type { Browser, Page } from 'playwright-core'
import { afterAll, beforeAll, expect, onTestFinished, test } from 'vitest'
import { chromiumPath, launchBrowser, openServer, type Server, startServer } from '#tests/app.ts'
import { ask, visit } from '#tests/journey.ts'
import { startModelServer } from '#tests/modelServer.ts'
import { senses } from '#tests/senses.ts'
import { startVoice } from '#tests/voice.ts'

let browser: Browser
let model: Awaited<ReturnType<typeof startModelServer>>
let server: Server
const sentences: string[] = []
beforeAll(async () => {
  browser = await launchBrowser({ isBrief: true })
  const { answerVoice } = await startVoice(browser, { hears: sentences })
  model = await startModelServer({
    answerVoice,
    think: ({ text, results }) =>
      results.length
        ? { answer: { answer: 'Shall I add this task?' } }
        : { create_task: { title: text.replace('Please add ', ''), list_id: 'list' } },
  })
  server = await openServer({ ...model.settings, PREVIEW_ACCOUNTS: 'ada@example.com' })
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
  await ada.getByText('Completed', { exact: true }).waitFor()
  await ada.getByRole('button', { name: 'End the conversation' }).click()
  await ada.goto('/ListView?list_id=list')
  await ada.getByText('Order rope').waitFor()
})

/** A port that nobody uses: the browser that the server starts has to find it. */
async function freePort() {
  const probe = createServer().listen(0, '127.0.0.1')
  await once(probe, 'listening')
  const { port } = probe.address() as AddressInfo
  await new Promise(resolve => probe.close(resolve))
  return String(port)
}

async function openMeeting(page: Page) {
  const meeting = { request_id: crypto.randomUUID(), mode: 'INSTANT', title: 'Plan' }
  const { meeting_code } = (await ask(page, 'ada', '/functions/openMeeting', meeting)).data.meeting
  await page.goto(`/m/${meeting_code}`)
  await page.getByRole('button', { name: 'Join the meeting' }).click()
  await page.getByRole('button', { name: 'People' }).click()
  await page.getByRole('button', { name: 'Ask Orlek to join' }).click()
  await page.getByText('Orlek is listening').waitFor()
  return `/m/${meeting_code}`
}

test('the assistant comes to a meeting, is heard by all, and leaves as soon as a guest wants that', async () => {
  sentences.splice(0, 9)
  const ada = await visit('about:blank', { person: 'ada' }, server)
  const address = await openMeeting(ada)
  const guest = await visit(address, {}, server)
  await guest.getByLabel('Your name').fill('Gast')
  await guest.getByRole('button', { name: 'Join the meeting' }).click()
  await guest.getByText('Orlek is listening').waitFor()
  await ada.getByRole('button', { name: 'Turn microphone off' }).click()
  await expect.poll(async () => (await senses(guest)).isHeard).toBe(true)

  await guest.getByRole('button', { name: 'Send Orlek away' }).click()
  await guest.getByText('Orlek is listening').waitFor({ state: 'hidden' })
  await ada.getByRole('button', { name: 'Ask Orlek to join' }).waitFor()
})

test('whoever talks with the assistant during a call is not heard there meanwhile', async () => {
  sentences.splice(0, 9)
  const ada = await visit('about:blank', { person: 'ada' }, server)
  const meeting = { request_id: crypto.randomUUID(), mode: 'INSTANT', title: 'Plan' }
  const { id } = (await ask(ada, 'ada', '/functions/openMeeting', meeting)).data.meeting
  await ada.goto(`/Meet?meeting=${id}`)
  await ada.getByRole('button', { name: 'Ask Orlek' }).first().click()
  await ada.getByRole('button', { name: 'Talk with Orlek' }).click()
  await ada.getByText('Say what you need.').waitFor()
  await ada.getByRole('button', { name: 'Start', exact: true }).click()
  await ada.getByRole('button', { name: 'Join call' }).click()
  await ada.getByRole('button', { name: 'Turn microphone off' }).waitFor()
  await ada.getByRole('button', { name: 'End the conversation' }).waitFor({ state: 'hidden' }) // it hears no call
  await ada.getByRole('toolbar', { name: 'Call' }).getByRole('button', { name: 'Orlek' }).click()
  await ada.getByRole('button', { name: 'Talk with Orlek' }).click()
  await ada.getByText('The others in the call do not hear you.').waitFor()
  await ada.getByRole('button', { name: 'Turn microphone on' }).waitFor()
  await ada.getByRole('button', { name: 'End the conversation' }).click()
  await ada.getByRole('button', { name: 'Turn microphone off' }).waitFor()
})

test('when the one whose browser it has borrowed leaves, it goes on in that of somebody else', async () => {
  sentences.splice(0, 9)
  const ada = await visit('about:blank', { person: 'ada' }, server)
  const address = await openMeeting(ada)
  const bea = await visit(address, { person: 'bea' }, server)
  await bea.getByRole('button', { name: 'Join the meeting' }).click()
  await bea.getByText('Orlek is listening').waitFor()
  await ada.goto('about:blank')
  await bea.getByText('Orlek is joining…').waitFor()
  await bea.getByText('Orlek is listening').waitFor()
  await expect.poll(async () => (await senses(bea)).isHeard).toBe(true)
})

test('with a browser of its own the server sends it, and writes down who has said what', async () => {
  sentences.splice(0, 9, 'We order rope on Friday')
  const own = await startServer({
    ...model.settings,
    PREVIEW_ACCOUNTS: 'ada@example.com',
    CHROMIUM: chromiumPath(),
    PORT: await freePort(),
  })
  onTestFinished(() => own.stop())
  const ada = await visit('about:blank', { person: 'ada' }, own)
  await openMeeting(ada)
  const read = async () => {
    const headers = { authorization: 'Bearer ada', 'x-workspace-id': 'workspace' }
    const rows = await (await ada.request.get('/api/entities/CallTranscript', { headers })).json()
    return rows.map(({ speaker_email, text }: { speaker_email: string; text: string }) => `${speaker_email}: ${text}`)
  }
  await expect.poll(read).toContain('ada@example.com: We order rope on Friday')
  await ada.getByRole('button', { name: 'Send Orlek away' }).click()
  await ada.getByRole('button', { name: 'Ask Orlek to join' }).waitFor()
})
