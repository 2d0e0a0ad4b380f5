import { expect, test, vi } from 'vitest'
import { writeClipboardText } from '#client/ui/text/writeClipboardText.ts'

class Item {
  parts: Record<string, Promise<Blob>>
  constructor(parts: Record<string, Promise<Blob>>) {
    this.parts = parts
  }
}
const ClipboardItemConstructor = Item as unknown as typeof ClipboardItem
const refuse = () => Promise.reject(new Error('Not allowed'))

test('a text that is still on its way is handed over at once', async () => {
  let resolve: (text: string) => void = () => {}
  const promise = new Promise<string>(keep => (resolve = keep))
  let copied = ''
  const write = vi.fn<(items: unknown[]) => Promise<void>>(async ([item]) => {
    copied = await (await (item as Item).parts['text/plain']!).text()
  })
  const done = writeClipboardText(promise, { navigatorObject: { clipboard: { write } }, ClipboardItemConstructor })
  expect(write).toHaveBeenCalledOnce()
  resolve('https://example.com')
  await done
  expect(copied).toBe('https://example.com')
})

test('where one way is closed the next is taken, and the focus stays', async () => {
  let copied = ''
  const clipboard = { write: refuse, writeText: refuse }
  const button = document.body.appendChild(document.createElement('button'))
  button.focus()
  document.execCommand = () => {
    copied = (document.activeElement as HTMLTextAreaElement).value
    return copied !== 'refused'
  }
  const copy = (text: string | Promise<string>) =>
    writeClipboardText(text, { navigatorObject: { clipboard }, ClipboardItemConstructor })
  await copy(Promise.resolve('one'))
  expect([copied, document.activeElement]).toEqual(['one', button])
  await expect(copy('refused')).rejects.toThrow('Clipboard access is unavailable.')
  await expect(copy(Promise.resolve(''))).rejects.toThrow('No text is available to copy.')
  expect(document.querySelector('textarea')).toBeNull()
  button.remove()
})
