import type { Page } from 'playwright-core'

/** The editors of the files that the device keeps until they are sent. */
export const listKept = (page: Page) =>
  page.evaluate(
    () =>
      new Promise<string[]>((resolve, reject) => {
        if (!localStorage.getItem('ririda:unfinished-files')) return resolve([]) // and to open it would make an empty one
        const opening = indexedDB.open('ririda-unfinished-files')
        opening.onerror = reject
        opening.onsuccess = () => {
          const reading = opening.result.transaction('all').objectStore('all').getAll()
          reading.onsuccess = () => resolve(reading.result.map(({ editor }) => editor))
          opening.result.close()
        }
      }),
  )
