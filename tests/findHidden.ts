import type { Locator } from 'playwright-core'

/** What of an open dialog lies beside the window, or beside the dialog itself, where nobody gets: it does not scroll sideways. */
export const findHidden = (dialog: Locator) =>
  dialog.evaluate(dialog => {
    const edge = dialog.getBoundingClientRect()
    const [start, end] = [Math.max(edge.left, 0), Math.min(edge.right, document.documentElement.clientWidth)]
    const parts = [dialog, ...dialog.querySelectorAll('button, input, textarea, [role=combobox]')]
    return parts.flatMap(part => {
      const { left, right, width } = part.getBoundingClientRect()
      const isHidden = width > 1 && (left < start - 1 || right > end + 1)
      return isHidden ? (part === dialog ? 'the dialog' : part.ariaLabel || part.textContent || part.className) : []
    })
  })
