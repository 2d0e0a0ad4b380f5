import { expect, onTestFinished, test, vi } from 'vitest'
import { installCrossTabRelay, isOwnTabEvent, raiseWhatAllHear } from '#client/core/live/crossTabRelay.ts'

test('tabs hear of what happens in another one, once and without an echo', async () => {
  const otherTab = new BroadcastChannel('ririda:events')
  onTestFinished(() => otherTab.close())
  const heardThere: unknown[] = []
  otherTab.addEventListener('message', ({ data }) => heardThere.push(data))
  const heardHere: [string, boolean, unknown][] = []
  for (const name of ['clips:library-updated', 'ririda:entity-changed', 'ririda:auth-expired'])
    window.addEventListener(name, event => heardHere.push([name, isOwnTabEvent(event), (event as CustomEvent).detail]))
  installCrossTabRelay()
  installCrossTabRelay()

  const raise = (name: string, detail?: unknown) => window.dispatchEvent(new CustomEvent(name, { detail }))
  raise('clips:library-updated')
  raise('ririda:entity-changed', { onClick: () => {} }) // can not be copied
  raiseWhatAllHear(() => raise('ririda:entity-changed', { id: 'told by the server' }))
  raise('ririda:entity-changed', { id: 'a' })
  otherTab.postMessage({ type: 'ririda:auth-expired', detail: null })
  otherTab.postMessage(null)
  otherTab.postMessage({ type: 'ririda:entity-changed', detail: { id: 'b' } })

  await vi.waitFor(() => expect(heardHere.at(-1)).toEqual(['ririda:entity-changed', false, { id: 'b' }]))
  expect(heardHere).toHaveLength(5)
  expect(heardThere).toEqual([
    { type: 'clips:library-updated', detail: {} },
    { type: 'ririda:entity-changed', detail: { id: 'a' } },
  ])
})
