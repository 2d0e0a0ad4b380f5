/*
 * Tests createDialog together with OpenDialogs, which renders what it has opened. A small dialog
 * stands behind a counted loader, so the tests can tell how often it is loaded. The first test
 * goes through opening, closing and unmounting, the second through a load that fails.
 */
import { act, fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { OpenDialogs } from '#client/shell/frame/OpenDialogs.tsx'
import { Toaster } from '#client/ui/feedback/Toaster.tsx'
import { createDialog } from '#client/ui/kit/createDialog.ts'

interface Watering {
  plant: string
}
const WateringDialog = ({ plant, onClose }: Watering & { onClose: () => void }) => (
  <button type="button" onClick={onClose}>
    Water {plant}
  </button>
)
const arrive = () => Promise.resolve({ default: WateringDialog })
const opened = () => screen.queryAllByText(/^Water/).map(({ textContent }) => textContent)

test('a dialog loads when somebody opens it, once however impatient they are, and shows what they asked for last', async () => {
  const load = vi.fn<typeof arrive>(arrive)
  const openWatering = createDialog<Watering>(load)
  const { unmount } = render(<OpenDialogs />)
  expect(load).not.toHaveBeenCalled()
  await act(async () => {
    openWatering({ plant: 'the fern' })
    // Asked for before the first load has ended, the palm takes the place of the fern, so one
    // dialog appears and not two.
    openWatering({ plant: 'the palm' })
  })
  expect(opened()).toEqual(['Water the palm'])
  // Once the dialog is loaded and shown, a further call adds another beside it.
  await act(async () => openWatering({ plant: 'the moss' }))
  expect(opened()).toEqual(['Water the palm', 'Water the moss'])
  fireEvent.click(screen.getByText('Water the palm'))
  expect(opened()).toEqual(['Water the moss'])
  expect(load).toHaveBeenCalledOnce()

  // On unmount OpenDialogs closes everything if there is no access token. This test sets none, so
  // the moss is gone after the second render.
  unmount()
  render(<OpenDialogs />)
  expect(opened()).toEqual([])
})

test('a dialog that cannot be loaded says so, and opens the next time', async () => {
  // Rejects the first call only; the second falls through to arrive.
  const load = vi.fn<typeof arrive>(arrive).mockRejectedValueOnce(new Error('load'))
  const openWatering = createDialog<Watering>(load)
  render(
    <>
      <OpenDialogs />
      <Toaster />
    </>,
  )
  await act(async () => openWatering({ plant: 'the fern' }))
  screen.getByText('This could not be loaded. Please try again.')
  await act(async () => openWatering({ plant: 'the fern' }))
  expect(opened()).toEqual(['Water the fern'])
})
