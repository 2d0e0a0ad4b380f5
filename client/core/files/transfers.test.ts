import { afterEach, expect, test, vi } from 'vitest'
import {
  clearAttachmentStores,
  getAttachmentStore,
  listUploading,
  runUploadQueue,
} from '#client/core/files/attachmentStore.ts'
import { cancelAllTransfers, getTransferProgressStore } from '#client/core/files/transferProgress.ts'
import { createPendingAttachment } from '#client/core/files/uploadEntries.ts'

afterEach(() => {
  cancelAllTransfers()
  clearAttachmentStores()
})

const never = () => new Promise<never>(() => {})
const fileOf = (megabytes: number) => async () => {
  const blob = new Blob()
  Object.defineProperty(blob, 'size', { value: megabytes * 2 ** 20 })
  return { blob }
}

test('a transfer goes on by itself, tells how far it is, and can be called off', async () => {
  const store = getTransferProgressStore('a')
  let report = (_received: number, _total?: number) => {}
  let finish = (_result: object) => {}
  const first = store.start((_signal, onProgress) => {
    report = onProgress
    return new Promise<object>(resolve => (finish = resolve))
  }, 10)
  await store.start(never) // does nothing
  expect(store.getSnapshot()).toEqual({ state: 'loading', received: 0, total: 10 })
  report(4, 8)
  expect(getTransferProgressStore('a').getSnapshot()).toEqual({ state: 'loading', received: 4, total: 8 })
  report(9, 8)
  expect(store.getSnapshot().total).toBe(0)
  finish({ text: 'Bread' })
  await first
  expect([store.getSnapshot().state, store.getResult()]).toEqual(['ready', { text: 'Bread' }])

  await expect(store.start(() => Promise.reject(new Error('Burnt')))).rejects.toThrow('Burnt')
  expect(store.getSnapshot().state).toBe('error')
  const second = store.start(
    signal => new Promise((_, reject) => signal.addEventListener('abort', () => reject(new Error('Called off')))),
  )
  store.cancel()
  await second
  expect(store.getSnapshot()).toEqual({ state: 'idle', received: 0, total: 0 })
})

test('what transfers keep has its limits, and what still runs is never dropped', async () => {
  const [one, two, three] = ['1', '2', '3'].map(getTransferProgressStore)
  for (const store of [one!, two!, three!]) await store.start(fileOf(30))
  expect([one, two, three].map(store => !!store!.getResult())).toEqual([false, true, true])

  cancelAllTransfers()
  const [running, idle] = ['running', 'idle'].map(getTransferProgressStore)
  void running!.start(never)
  for (let at = 0; at < 127; at += 1) getTransferProgressStore(`more ${at}`)
  expect(getTransferProgressStore('running')).toBe(running)
  expect(getTransferProgressStore('idle')).not.toBe(idle)
})

test('an editor finds its files again, until the person signs out', () => {
  const [composer, task] = ['chat:1', 'task-files:1'].map(getAttachmentStore)
  const entry = createPendingAttachment(new File(['Bread'], 'bread.txt'), { local_preview_url: 'blob:bread' })
  for (const store of [composer!, task!]) {
    const leave = store.subscribe(() => {})
    store.setAttachments([entry])
    leave()
  }
  expect(getAttachmentStore('chat:1').getSnapshot()).toEqual([entry])
  expect(getAttachmentStore('task-files:1').getSnapshot()).toEqual([])
  expect(getAttachmentStore('')).not.toBe(getAttachmentStore(''))

  const upload = new AbortController()
  composer!.controllers.set(entry.id, upload)
  expect(listUploading()).toEqual([entry])
  const release = vi.spyOn(URL, 'revokeObjectURL').mockReturnValue()
  clearAttachmentStores()
  expect([upload.signal.aborted, composer!.cancelledIds.has(entry.id), listUploading()]).toEqual([true, true, []])
  expect(release.mock.calls).toEqual([['blob:bread']])
  expect([composer!.getSnapshot(), getAttachmentStore('chat:1') === composer]).toEqual([[], false])
  release.mockRestore()
})

test('saves of one editor run one after the other, and uploads a few at once', async () => {
  const store = getAttachmentStore('a')
  const order: string[] = []
  const failed = store.commit(async () => {
    await Promise.resolve()
    order.push('first')
    throw new Error('Refused')
  })
  const second = store.commit(async () => order.push('second'))
  await expect(failed).rejects.toThrow('Refused')
  await second
  expect(order).toEqual(['first', 'second'])

  let [running, most] = [0, 0]
  const double = async (number: number) => {
    most = Math.max(most, (running += 1))
    await Promise.resolve()
    running -= 1
    return number === 2 ? undefined : number * 2
  }
  expect(await runUploadQueue([0, 1, 2, 3, 4, 5], double)).toEqual([0, 2, 6, 8, 10])
  expect(most).toBe(3)

  const tried: number[] = []
  const burn = (number: number) => (tried.push(number), Promise.reject(new Error(`Burnt ${number}`)))
  await expect(runUploadQueue([0, 1, 2, 3, 4], burn)).rejects.toThrow('Burnt 0')
  expect(tried).toEqual([0, 1, 2, 3, 4])
})
