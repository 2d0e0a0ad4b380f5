import { render, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { LongList } from '#client/ui/table/LongList.tsx'

afterEach(() => vi.restoreAllMocks())

test('however busy the machine is, all that is near gets drawn', async () => {
  let now = 0
  vi.spyOn(performance, 'now').mockImplementation(() => (now += 1000))
  class Near {
    tell: (entries: object[]) => void
    constructor(tell: (entries: object[]) => void) {
      this.tell = tell
    }
    observe(target: Element) {
      const boundingClientRect = { top: 1000, bottom: 1100, height: 100 }
      queueMicrotask(() => this.tell([{ target, isIntersecting: true, boundingClientRect }]))
    }
    unobserve() {}
  }
  vi.stubGlobal('IntersectionObserver', Near)
  render(<LongList rows={Array.from({ length: 40 }, (_, at) => at)}>{row => <p key={row}>{row}</p>}</LongList>)
  await expect.poll(() => screen.queryAllByText(/^\d+$/).length).toBe(40)
})
