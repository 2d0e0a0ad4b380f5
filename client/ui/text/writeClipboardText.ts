import { textIn } from '#client/ui/text/copy.ts'

interface Surroundings {
  navigatorObject?: { clipboard?: Partial<Pick<Clipboard, 'write' | 'writeText'>> }
  documentObject?: Document
  ClipboardItemConstructor?: typeof ClipboardItem
}

const nothing = () => new Error(textIn()('No text is available to copy.'))
const unavailable = () => new Error(textIn()('Clipboard access is unavailable.'))

/**
 * Puts a text on the clipboard, also one that is still on its way: browsers allow it only at once after a click, so that a
 * promise has to be handed over before it is kept. Fails with a message for the person.
 */
export async function writeClipboardText(
  text: string | Promise<string>,
  {
    navigatorObject = navigator,
    documentObject = document,
    ClipboardItemConstructor = globalThis.ClipboardItem,
  }: Surroundings = {},
): Promise<true> {
  const { clipboard } = navigatorObject
  let value = text
  if (typeof value !== 'string') {
    const coming = value.then(answer => {
      if (!answer) throw nothing()
      return answer
    })
    coming.catch(() => {}) // it is heard of below
    if (clipboard?.write && ClipboardItemConstructor) {
      try {
        const blob = coming.then(answer => new Blob([answer], { type: 'text/plain' }))
        blob.catch(() => {})
        await clipboard.write([new ClipboardItemConstructor({ 'text/plain': blob })])
        return true
      } catch {
        // The other ways need the text itself.
      }
    }
    value = await coming
  }
  if (!value) throw nothing()
  try {
    if (clipboard?.writeText) {
      await clipboard.writeText(value)
      return true
    }
  } catch {
    // The person or the page's frame does not allow it, and the old way may still work.
  }
  copyByCommand(value, documentObject)
  return true
}

function copyByCommand(text: string, page: Document) {
  if (!page.body) throw unavailable()
  const focused = page.activeElement
  const area = page.createElement('textarea')
  area.value = text
  area.readOnly = true
  area.style.cssText = 'position: fixed; inset-inline-start: -9999px; opacity: 0'
  page.body.append(area)
  try {
    area.focus()
    area.select()
    // oxlint-disable-next-line typescript/no-deprecated -- all that older browsers and plain HTTP have
    if (!page.execCommand('copy')) throw unavailable()
  } finally {
    area.remove()
    if (focused instanceof HTMLElement) focused.focus()
  }
}
