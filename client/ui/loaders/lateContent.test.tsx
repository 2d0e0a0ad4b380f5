/*
 * Tests what a page shows when code that loads late does not arrive: a part inside LateContent, a
 * part that only wraps others, and parts that a newer build has replaced. In each test something
 * is typed into a field beside the late part, and its value is read again later, which would fail
 * if the page had been mounted anew. In the first two the loader fails while offline and succeeds
 * after an `online` event; in the third it never succeeds.
 */
import { act, fireEvent, render, screen } from '@testing-library/react'
import { Suspense } from 'react'
import { afterEach, expect, test, vi } from 'vitest'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { Toaster } from '#client/ui/feedback/Toaster.tsx'
import { createDialog } from '#client/ui/kit/createDialog.ts'
import { LateContent } from '#client/ui/loaders/LateContent.tsx'
import { MissingParts } from '#client/ui/loaders/MissingParts.tsx'

// Spies and the faked clock are global and would otherwise reach into the next test.
afterEach(() => {
  vi.restoreAllMocks()
  vi.useRealTimers()
})

test('what does not arrive comes with the connection, and what was typed beside it stays', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  vi.spyOn(globalThis, 'fetch').mockResolvedValue(new Response())
  // Only Date is faked. Real timers go on, so whatever waits on them still finishes.
  vi.useFakeTimers({ toFake: ['Date'] })
  const online = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
  const load = vi.fn<() => Promise<{ default: () => string }>>()
  // The order of these two lines is the order of the calls: the first try fails, the second brings
  // the component.
  load.mockRejectedValueOnce(new TypeError('Failed to fetch dynamically imported module: /assets/Rules.js'))
  load.mockResolvedValueOnce({ default: () => 'Rules' })
  const Rules = lazyPage(load, 'Rules')
  const page = (open: string) => (
    <>
      <input aria-label="Name" />
      <LateContent name={open}>{open === 'rules' ? <Rules /> : 'People'}</LateContent>
    </>
  )
  const { rerender } = render(page('people'))
  fireEvent.change(screen.getByLabelText('Name'), { target: { value: 'Studio' } })
  await act(async () => rerender(page('rules')))
  expect(screen.getByText('This part could not be loaded.')).toBeTruthy()
  // The failure belongs to the part named "rules": under another name the content shows again.
  rerender(page('people'))
  expect(screen.getByText('People')).toBeTruthy()

  // Moves Date on by five seconds between the failure and the next try; no timer fires through
  // this.
  vi.setSystemTime(Date.now() + 5000)
  online.mockReturnValue(true)
  // Opening the part again and the event share one `act`, so that both have settled before the
  // text is looked for.
  await act(async () => {
    rerender(page('rules'))
    window.dispatchEvent(new Event('online'))
  })
  expect(screen.getByText('Rules')).toBeTruthy()
  expect(screen.getByLabelText<HTMLInputElement>('Name').value).toBe('Studio')
})

test('a part of an open page that does not arrive is missing alone, and comes with the connection', async () => {
  // Kept in a variable so that the answer can change later. A changed answer sends no event, which
  // is why the test dispatches `online` itself.
  const online = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
  const lost = new TypeError('Failed to fetch dynamically imported module: /assets/Menu.js')
  // Fails on every call, however many tries are made, until the test gives it a new result below.
  const load = vi.fn<() => Promise<{ default: (props: { children: string }) => string }>>().mockRejectedValue(lost)
  const Menu = lazyPage(load, 'Menu')
  // The page itself arrives at once, so only Menu is missing, inside a page that is already open.
  const Page = lazyPage(
    () =>
      Promise.resolve({
        default: () => (
          <>
            <input aria-label="Message" />
            <Suspense>
              <Menu>What it wraps</Menu>
            </Suspense>
          </>
        ),
      }),
    'Page',
  )
  await act(async () =>
    render(
      <>
        <Suspense>
          <Page />
        </Suspense>
        <MissingParts />
        <Toaster />
      </>,
    ),
  )
  fireEvent.change(screen.getByLabelText('Message'), { target: { value: 'At noon' } })
  expect(await screen.findByText('This part could not be loaded.')).toBeTruthy()
  // What the missing part wraps is still shown without it.
  expect(screen.getByText('What it wraps')).toBeTruthy()

  load.mockResolvedValue({ default: () => 'Menu' })
  online.mockReturnValue(true)
  await act(async () => window.dispatchEvent(new Event('online')))
  expect(screen.getByText('Menu')).toBeTruthy()
  expect(screen.getByLabelText<HTMLInputElement>('Message').value).toBe('At noon')
})

test('what a newer build has replaced says so alone, and what was typed beside it stays', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  // The wording differs from the lost connection above, and so does the outcome: "Update ready" is
  // expected instead of "This part could not be loaded."
  const replaced = new Error('Failed to fetch dynamically imported module: stale Ririda asset')
  const load = () => Promise.reject<{ default: (props: { children?: string }) => string }>(replaced)
  // Rules and Menu share one failing loader and differ only in where they stand: Rules inside
  // LateContent, Menu bare around its children.
  const Rules = lazyPage(load, 'Rules')
  const Menu = lazyPage(load, 'Menu')
  const openRules = createDialog(load)
  const Page = () => (
    <>
      <input aria-label="Message" />
      <Menu>What it wraps</Menu>
      <LateContent name="rules">
        <Rules />
      </LateContent>
      <Toaster />
    </>
  )
  const LazyPage = lazyPage(async () => ({ default: Page }), 'Page')
  await act(async () =>
    render(
      <>
        <MissingParts />
        <Suspense>
          <LazyPage />
        </Suspense>
      </>,
    ),
  )
  fireEvent.change(screen.getByLabelText('Message'), { target: { value: 'At noon' } })
  expect(screen.getByText('What it wraps')).toBeTruthy()
  expect(screen.getAllByText('Update ready')).toHaveLength(2) // in place of the rules, and once for what only wraps
  expect(screen.getByLabelText<HTMLInputElement>('Message').value).toBe('At noon')

  // A dialog whose code fails in the same way must not put the raw error text on the screen.
  await act(async () => openRules())
  expect(screen.queryByText(replaced.message)).toBeNull()
})
