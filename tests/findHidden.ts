import type { Locator } from 'playwright-core'

/** What people could press or fill in, of a dialog or of the sight of a wide table, and lies beside that or the window. */
export const findHidden = (area: Locator) =>
  area.evaluate(area => {
    const edge = area.getBoundingClientRect()
    const [start, end] = [Math.max(edge.left, 0), Math.min(edge.right, document.documentElement.clientWidth)]
    const parts = [area, ...area.querySelectorAll('button, input, textarea, [role=combobox]')]
    return parts.flatMap(part => {
      const { left, right, width } = part.getBoundingClientRect()
      const isHidden = width > 1 && (left < start - 1 || right > end + 1)
      return isHidden ? (part === area ? 'all of it' : part.ariaLabel || part.textContent || part.className) : []
    })
  })
