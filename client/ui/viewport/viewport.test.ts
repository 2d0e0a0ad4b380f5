import { expect, onTestFinished, test, vi } from 'vitest'
import { installLayoutTokens } from '#client/ui/viewport/installLayoutTokens.ts'
import { zoomCorrectedStyle } from '#client/ui/viewport/pageZoom.ts'
import { preloadWhenIdle } from '#client/ui/viewport/preloadWhenIdle.ts'
import { describeViewport, readViewportSize, watchViewportSize } from '#client/ui/viewport/viewportSize.ts'

/** A window that a style sheet has enlarged by a quarter. */
function zoomedWindow(measures: {
  innerWidth?: number
  clientWidth?: number
  trueWidth?: number
  seenHeight?: number
}) {
  const { innerWidth = NaN, clientWidth = 0, trueWidth, seenHeight } = measures
  const documentElement = { clientWidth, clientHeight: 400 }
  return {
    innerWidth,
    innerHeight: 480,
    document: { documentElement, body: {} },
    visualViewport: { width: 320, height: seenHeight },
    matchMedia: (query: string) => ({ matches: query === `(width: ${trueWidth}px)` }),
    getComputedStyle: (element: object) => ({
      getPropertyValue: () => (element === documentElement ? '1.25' : ''),
    }),
  } as unknown as Window
}

test.each([
  [{ innerWidth: 1280, trueWidth: 1280, clientWidth: 300 }, 1280, 500, 'desktop'],
  [{ innerWidth: 980, trueWidth: 390, clientWidth: 312 }, 390, 500, 'mobile'],
  [{ innerWidth: 767 }, 767, 500, 'mobile'],
  [{ seenHeight: 640 }, 320, 640, 'mobile'],
])('a window of %o is %s wide and %s high: %s', (measures, width, height, mode) => {
  expect(describeViewport(readViewportSize(zoomedWindow(measures)))).toEqual({ width, height, mode })
})

test('a phone that settles its size late is asked again, and many changes at once are told once', () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const onLayout = vi.fn<() => void>()
  const tellings = (ms: number) => {
    onLayout.mockClear()
    vi.advanceTimersByTime(ms)
    return onLayout.mock.calls.length
  }
  const stop = watchViewportSize(onLayout)
  expect([tellings(100), tellings(100), tellings(4000), tellings(4000)]).toEqual([1, 1, 3, 0])
  for (let times = 0; times < 5; times++) window.dispatchEvent(new Event('resize'))
  expect(tellings(100)).toBe(1)
  stop()
  window.dispatchEvent(new Event('resize'))
  expect(tellings(100)).toBe(0)
})

test('a place that was measured on the screen is the same place on an enlarged page', () => {
  const style = {
    position: 'fixed',
    top: 100,
    left: 50,
    width: 250,
    opacity: 0.5,
    transform: 'translate(-10px, 2.5px)',
  } as const
  expect(zoomCorrectedStyle(style, zoomedWindow({}))).toEqual({
    ...style,
    top: 80,
    left: 40,
    width: 200,
    transform: 'translate(-8px, 2px)',
  })
  expect(zoomCorrectedStyle(style)).toBe(style)
})

test('a container says what it holds, at any depth or just so deep', async () => {
  const page = document.createElement('main')
  page.className = 'rd-app-page'
  page.innerHTML = '<section class="rd-os-panel"><div><p class="cell"></p></div></section>'
  document.body.append(page)
  const panel = page.firstElementChild!
  const stop = installLayoutTokens(document, [
    { selector: '> div > .cell', token: 'cell' },
    { selector: '[data-late]', token: 'late' },
  ])
  const told = async () => {
    await new Promise(resolve => setTimeout(resolve))
    return [page, panel].map(element => element.getAttribute('data-ririda-layout'))
  }
  expect(await told()).toEqual([null, 'cell'])
  panel.querySelector('div')!.dataset.late = ''
  expect(await told()).toEqual(['late', 'cell late'])
  panel.querySelector('div')!.remove()
  expect(await told()).toEqual([null, null])
  stop()
  page.remove()
})

test('what may be opened next is fetched when there is time, unless the person saves data', () => {
  vi.useFakeTimers()
  onTestFinished(() => {
    vi.useRealTimers()
    Reflect.deleteProperty(navigator, 'connection')
  })
  const dialog = { preload: vi.fn<() => Promise<void>>(() => Promise.reject(new Error('offline'))) }
  const page = { preload: vi.fn<() => Promise<void>>(async () => {}) }
  const callOff = preloadWhenIdle(dialog)
  preloadWhenIdle([dialog, page])
  callOff()
  vi.advanceTimersByTime(2000)
  Object.assign(navigator, { connection: { saveData: true } })
  preloadWhenIdle(page)
  vi.advanceTimersByTime(2000)
  expect([dialog, page].map(({ preload }) => preload.mock.calls.length)).toEqual([1, 1])
})
