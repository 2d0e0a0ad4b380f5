import { getAttachmentStore } from '#client/core/files/attachmentStore.ts'

/** Waits until the files of these editors have arrived. Fails if one of them needs the person: to send it again, or not at all. */
export async function waitForFiles(editors: string[]) {
  const arrivals = editors.map(editor => {
    const store = getAttachmentStore(editor)
    return new Promise<boolean>(resolve => {
      function look() {
        const left = store.getSnapshot()
        const isStuck = left.some(({ upload_again }) => upload_again)
        if (left.length && !isStuck) return
        stop()
        resolve(!isStuck)
      }
      const stop = store.subscribe(look)
      look()
    })
  })
  if ((await Promise.all(arrivals)).includes(false))
    throw new Error('A file could not be uploaded, so nothing was sent.')
}
