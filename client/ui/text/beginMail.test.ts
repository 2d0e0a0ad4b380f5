/*
 * Checks `beginMail` where copying is refused: the mail begins all the same, and the answer is
 * false.
 */
import { expect, test, vi } from 'vitest'
import { beginMail } from '#client/ui/text/beginMail.ts'

test('a mail begins once its address is known, which is offered to the clipboard right after the press', async () => {
  const write = vi.fn<() => Promise<void>>(() => Promise.reject(new Error('Not allowed')))
  vi.stubGlobal('navigator', { clipboard: { write } })
  vi.stubGlobal('ClipboardItem', Object)
  document.execCommand = () => false
  const begin = vi.spyOn(window.location, 'assign').mockReturnValue()
  // Takes over `resolve`, so that the address stays open until `find` is called and `write` can be
  // checked before that.
  let find: (address: string) => void = () => {}
  const isCopied = beginMail(new Promise(resolve => (find = resolve)), 'Two boats')
  expect(write).toHaveBeenCalledOnce()
  find('boats@mail.test')
  expect(await isCopied).toBe(false)
  expect(begin).toHaveBeenCalledWith('mailto:boats@mail.test?subject=Two%20boats')
})
