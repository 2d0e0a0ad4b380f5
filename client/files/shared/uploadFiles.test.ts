import { expect, test, vi } from 'vitest'
import { getAttachmentStore } from '#client/core/files/attachmentStore.ts'
import { createPendingAttachment } from '#client/core/files/uploadEntries.ts'
import { httpClient } from '#client/core/http/httpClient.ts'
import { removeUpload, sendUploads, uploadFiles, waitForRecord } from '#client/files/shared/uploadFiles.tsx'

/** An editor in which these files are on their way. */
function openEditor(key: string) {
  const [plan, photo] = ['plan.pdf', 'photo.png'].map(name => createPendingAttachment(new File(['x'], name)))
  const store = getAttachmentStore(key)
  store.setAttachments([plan!, photo!])
  const arrive = (id: string) =>
    store.setAttachments(entries =>
      entries.map(entry => (entry.id === id ? { ...entry, upload_status: 'ready', uploadStatus: 'ready' } : entry)),
    )
  const names = () => store.getSnapshot().map(({ file_name }) => file_name)
  return { plan: plan!.id, photo: photo!.id, store, arrive, names }
}

test('what is sent waits for its files, and takes those along that nobody has removed meanwhile', async () => {
  const { plan, photo, arrive, names } = openEditor('waits')
  const sent = sendUploads('waits', files => files.map(({ file_name }) => file_name))
  arrive(plan)
  removeUpload('waits', photo)
  expect([await sent, names()]).toEqual([['plan.pdf'], []])
})

test('files are back if sending fails, and nothing is sent without one that did not arrive', async () => {
  const { plan, photo, arrive, names, store } = openEditor('fails')
  arrive(plan)
  arrive(photo)
  await expect(sendUploads('fails', () => Promise.reject(new Error('No')))).rejects.toThrow('No')
  expect(names()).toEqual(['plan.pdf', 'photo.png'])

  const other = openEditor('lost')
  const sent = sendUploads('lost', () => 'sent')
  other.arrive(other.plan)
  other.store.setAttachments(entries => entries.filter(({ id }) => id !== other.photo))
  await expect(sent).rejects.toThrow('A file could not be uploaded, so nothing was sent.')
  expect(other.names()).toEqual(['plan.pdf'])
  for (const editor of [store, other.store]) editor.setAttachments([])
})

test('who waits for the record of the files hears when it has them all, or that one has not arrived', async () => {
  const { plan, photo, store } = openEditor('record')
  const take = (id: string) => {
    store.takenIds.add(id)
    store.setAttachments(entries => entries.filter(entry => entry.id !== id))
  }
  const filed = waitForRecord('record')
  take(plan)
  take(photo)
  await filed

  const other = openEditor('stuck')
  const stuck = waitForRecord('stuck')
  for (const id of [other.plan, other.photo]) other.arrive(id) // it waits for its person there
  await expect(stuck).rejects.toThrow('A file could not be uploaded, so nothing was sent.')
  other.store.setAttachments([])
})

test('a file that has arrived is not sent again when only the answer of its record was lost', async () => {
  let sent = 0
  vi.spyOn(httpClient, 'request').mockImplementation(async () => ({
    data: { file_url: `/api/files/${++sent}`, file_name: 'menu.txt', file_size: 1 },
  }))
  const given: string[] = []
  const onUploaded = async ({ file_url }: { file_url: string }) => {
    if (given.push(file_url) === 1) throw new Error('The line was lost.')
  }
  const files = [new File(['x'], 'menu.txt')]
  expect(await uploadFiles('menu', files, { purpose: 'library_file', onUploaded })).toBe(false)
  getAttachmentStore('menu').getSnapshot()[0]!.upload_again!()
  await vi.waitFor(() => expect(getAttachmentStore('menu').getSnapshot()).toEqual([]))
  expect([given.length, sent]).toEqual([2, 1])
})
