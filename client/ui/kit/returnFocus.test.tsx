/*
 * Checks where the focus ends up when something that a button has opened is closed: on that button
 * again, unless somebody has gone on to another field. A popover is closed by a click beside it
 * and by Escape, and a panel by its own button. The focus may come back a moment later, so the
 * tests wait for it.
 */
import { fireEvent, render, screen, waitFor } from '@testing-library/react'
import { useState } from 'react'
import { expect, test } from 'vitest'
import { Button } from '#client/ui/kit/Button.tsx'
import { Popover, PopoverContent, PopoverTrigger } from '#client/ui/kit/Popover.tsx'
import { useAsideKeys } from '#client/ui/kit/useAsideKeys.ts'

const Filters = () => (
  <Popover>
    <PopoverTrigger>
      <Button>Filters</Button>
    </PopoverTrigger>
    <PopoverContent aria-label="Filters">Nothing to choose</PopoverContent>
  </Popover>
)

test('a click beside a popover leaves the keyboard where it was opened, unless it went to something else', async () => {
  render(
    <>
      <Filters />
      <input aria-label="Name" />
    </>,
  )
  const button = screen.getByRole('button')
  // With null the focus is left nowhere and has to return to the button; in the second round the
  // input has it and must keep it.
  for (const next of [null, screen.getByLabelText('Name')]) {
    button.focus()
    fireEvent.click(button)
    const layer = screen.getByRole('dialog')
    await new Promise(resolve => setTimeout(resolve)) // from then on it listens
    // Fired events move no focus as a real press would, so the blur and the focus below do that by
    // hand.
    fireEvent.pointerDown(document.body)
    fireEvent.click(document.body)
    ;(document.activeElement as HTMLElement).blur()
    next?.focus()
    await waitFor(() => expect(layer.isConnected).toBe(false))
    await waitFor(() => expect(document.activeElement).toBe(next ?? button))
  }
})

test('whoever works in a browser whose buttons take no focus from a click comes back to the button all the same', async () => {
  // The id matters: `returnFocus` takes focus on the element called 'page' for being nowhere.
  render(
    <main id="page" tabIndex={-1}>
      <Filters />
    </main>,
  )
  const button = screen.getByRole('button')
  // Stands for a browser that gives the focus to the page around the button instead.
  screen.getByRole('main').focus()
  fireEvent.click(button)
  fireEvent.keyDown(screen.getByRole('dialog'), { key: 'Escape' })
  await waitFor(() => expect(document.activeElement).toBe(button))
})

/**
 * Mounted only while it is open, so the hook starts and ends with it.
 */
const Details = ({ close }: { close: () => void }) => (
  <button type="button" onClick={close} onKeyDown={useAsideKeys(close)}>
    Close
  </button>
)

test('what closes beside a page gives the keyboard back to the button that has opened it', async () => {
  function Page() {
    const [isOpen, setIsOpen] = useState(false)
    return (
      <>
        <button type="button" onClick={() => setIsOpen(true)}>
          Details
        </button>
        {isOpen && <Details close={() => setIsOpen(false)} />}
      </>
    )
  }
  render(<Page />)
  const opener = screen.getByRole('button', { name: 'Details' })
  opener.focus()
  fireEvent.click(opener)
  const close = screen.getByRole('button', { name: 'Close' })
  // The click removes the very button that has the focus, which would otherwise be left on the
  // body.
  close.focus()
  fireEvent.click(close)
  await waitFor(() => expect(document.activeElement).toBe(opener))
})
