/*
 * Plays a double click on a button that opens a dialog, and checks which later clicks reach the
 * button inside.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { Button } from '#client/ui/kit/Button.tsx'
import { Dialog, DialogContent, DialogTitle, DialogTrigger } from '#client/ui/kit/Dialog.tsx'

const click = (element: Element, clientX: number) => {
  // The order counts: `follow` decides at pointerdown, and the events after it share that answer.
  // A detail of 1 marks a click by pointer.
  for (const type of ['pointerDown', 'mouseDown', 'pointerUp', 'mouseUp', 'click'] as const)
    fireEvent[type](element, { clientX, detail: 1 })
}

test('a double click opens a dialog, and presses nothing in it', () => {
  const remove = vi.fn<() => void>()
  vi.spyOn(performance, 'now').mockReturnValue(1) // however busy the machine is, the second click comes soon
  render(
    <Dialog>
      <DialogTrigger>
        <Button>Delete list</Button>
      </DialogTrigger>
      <DialogContent aria-describedby={undefined}>
        <DialogTitle>Delete list</DialogTitle>
        <Button onClick={remove}>Delete</Button>
      </DialogContent>
    </Dialog>,
  )
  click(screen.getByRole('button'), 100)
  const button = screen.getByRole('button', { name: 'Delete' })
  // Only 2 pixels from the first press, under the limit of 8, so it is swallowed.
  click(button, 102)
  expect(remove).not.toHaveBeenCalled()
  fireEvent.click(button, { detail: 0 }) // as Enter does
  expect(remove).toHaveBeenCalledOnce()
  // This one is 100 pixels away.
  click(button, 200) // somewhere else it is a click of its own
  expect(remove).toHaveBeenCalledTimes(2)
})
