import { expect, onTestFinished, test, vi } from 'vitest'
import { installCrossTabRelay, isOwnTabEvent, raiseWhatAllHear } from '#client/core/live/crossTabRelay.ts'

test('tabs hear of what happens in another one, once and without an echo', async () => {
  const otherTab = new BroadcastChannel('ririda:events')
  onTestFinished(() => otherTab.close())
  const heardThere: unknown[] = []
  otherTab.addEventListener('message', ({ data }) => heardThere.push(data))
  const heardHere: [string, boolean, unknown][] = []
  for (const name of ['clips:library-updated', 'tasks:updated', 'ririda:auth-expired'])
    window.addEventListener(name, event => heardHere.push([name, isOwnTabEvent(event), (event as CustomEvent).detail]))
  installCrossTabRelay()
  installCrossTabRelay()

  const raise = (name: string, detail?: unknown) => window.dispatchEvent(new CustomEvent(name, { detail }))
  raise('clips:library-updated')
  raise('tasks:updated', { onClick: () => {} }) // can not be copied
  raiseWhatAllHear(() => raise('tasks:updated', { taskId: 'told by the server' }))
  raise('tasks:updated', { taskId: 'a' })
  otherTab.postMessage({ type: 'ririda:auth-expired', detail: null })
  otherTab.postMessage(null)
  otherTab.postMessage({ type: 'tasks:updated', detail: { taskId: 'b' } })

  await vi.waitFor(() => expect(heardHere.at(-1)).toEqual(['tasks:updated', false, { taskId: 'b' }]))
  expect(heardHere).toHaveLength(5)
  expect(heardThere).toEqual([
    { type: 'clips:library-updated', detail: {} },
    { type: 'tasks:updated', detail: { taskId: 'a' } },
  ])
})
