import type { Page } from 'playwright-core'
import { openCalls } from '#tests/benchCalls.ts'
import type { Piece } from '#tests/openBench.ts'

/** How the pictures of the others run for a while: frames a second of the slowest, and the longest that one stood still. */
const watch = (page: Page, forMs: number) =>
  page.evaluate(async forMs => {
    const videos = [...document.querySelectorAll<HTMLVideoElement>('.call-tile:not([data-own]) video')]
    const end = performance.now() + forMs
    const seen = await Promise.all(
      videos.map(async video => {
        let [frames, longest, last] = [0, 0, performance.now()]
        while (last < end) {
          const now = await new Promise<number>(resolve => {
            video.requestVideoFrameCallback(resolve)
            setTimeout(() => resolve(performance.now()), forMs)
          })
          frames++
          longest = Math.max(longest, now - last)
          last = now
        }
        return { rate: (frames / forMs) * 1000, longest }
      }),
    )
    return {
      rate: Math.min(...seen.map(({ rate }) => rate)),
      longest: Math.max(...seen.map(({ longest }) => longest)),
    }
  }, forMs)

async function memoryOf(page: Page) {
  const devtools = await page.context().newCDPSession(page)
  await devtools.send('HeapProfiler.collectGarbage')
  const { usedSize } = await devtools.send('Runtime.getHeapUsage')
  await devtools.detach()
  return usedSize / 1024 / 1024
}

/** One person calls another; then four talk by video in a meeting. */
const measureCalls: Piece = async ({ server, visit, settle, count, report }) => {
  const call = openCalls(server.address, 'ada')
  const { data } = JSON.parse(await call('POST', '/functions/createDM', { userId: 'bea@example.com' }))
  const ada = await visit(`/Chat?channel=${data.channel.id}`)
  const bea = await visit('/Home', { person: 'bea' })
  await settle(bea)
  await ada.getByRole('button', { name: 'Video call' }).click()
  const answer = bea.getByRole('button', { name: 'Answer with video' })
  await answer.waitFor()
  await settle(bea)
  const delays = await answer.evaluate(async button => {
    const start = performance.now()
    ;(button as HTMLElement).click()
    const delayOf = async (has: () => boolean | undefined) => {
      while (!has()) await new Promise(requestAnimationFrame)
      return performance.now() - start
    }
    const sounds = () =>
      [...document.querySelectorAll('audio')].flatMap(({ srcObject }) => (srcObject as MediaStream)?.getTracks() ?? [])
    return Promise.all([
      delayOf(() => sounds().some(({ muted }) => !muted)),
      delayOf(() => !!document.querySelector<HTMLVideoElement>('.call-tile:not([data-own]) video')?.videoWidth),
    ])
  })
  report('sound after an answer', delays[0]!, 'ms', { atMost: 1000 })
  report('picture after an answer', delays[1]!, 'ms', { atMost: 1000 })
  await ada.getByRole('button', { name: 'Hang up' }).click()

  const opened = await call('POST', '/functions/openMeeting', {
    request_id: crypto.randomUUID(),
    mode: 'LINK',
    title: 'Four',
  })
  const { meeting_code } = JSON.parse(opened).data.meeting
  const pages = [ada, bea]
  // Two show as well that it works.
  if (count(2) > 1) for (const person of ['gil', undefined]) pages.push(await visit('about:blank', { person }))
  for (const page of pages) {
    await page.goto(`/m/${meeting_code}`)
    const name = page.getByLabel('Your name')
    const join = page.getByRole('button', { name: 'Join the meeting' })
    await join.waitFor()
    if (await name.isVisible()) await name.fill('Somebody')
    await join.click()
  }
  for (const page of pages)
    await page.waitForFunction(others => {
      const videos = [...document.querySelectorAll<HTMLVideoElement>('.call-tile:not([data-own]) video')]
      return videos.length === others && videos.every(({ videoWidth }) => videoWidth)
    }, pages.length - 1)
  await settle(ada)
  const before = await memoryOf(ada)
  const { rate, longest } = await watch(ada, count(20_000))
  report('pictures a second, of four people', rate, '', { atLeast: 15 })
  report('longest that one of them stands still', longest, 'ms', { atMost: 500 })
  await ada.waitForTimeout(count(100_000))
  report('memory that two minutes of it take', (await memoryOf(ada)) - before, 'MB', { atMost: 1 })
}
export default measureCalls
