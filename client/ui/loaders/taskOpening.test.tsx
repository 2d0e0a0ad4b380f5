/*
 * Checks how a stored layout choice and the window width decide the panes of a task dialog, and
 * what closes or retries it. The first test calls the two readers directly, while the others
 * render the dialog and look at its data attributes, its buttons and the activity pane. Each test
 * starts with empty storage and a wide window, so the popup layout applies unless keepMode has
 * stored another.
 */
import { act, fireEvent, render, screen } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { readTaskDetailSideDock, readTaskDetailViewMode } from '#client/ui/loaders/taskDetailLayout.ts'
import { TaskOpeningDialog } from '#client/ui/loaders/TaskOpeningDialog.tsx'

declare const happyDOM: { setViewport: (viewport: { width: number }) => void }

const close = vi.fn<() => void>()
// Storage, the mock's calls and the viewport outlive a test. A width of 1440 lies above the 1024px
// limit for a single pane.
beforeEach(() => {
  localStorage.clear()
  close.mockClear()
  happyDOM.setViewport({ width: 1440 })
})

/**
 * Stores the mode with its marker, without which readTaskDetailViewMode answers 'popup' whatever
 * the mode says.
 */
function keepMode(mode: string) {
  localStorage.setItem('task-details-view-mode', mode)
  localStorage.setItem('task-details-view-mode-version', 'popup-default-v1')
}
const isActivityShown = () => document.querySelector('.task-detail-activity-pane') !== null

test('a choice without its marker is from an earlier version and means nothing', () => {
  localStorage.setItem('task-details-view-mode', 'full')
  localStorage.setItem('task-details-side-dock', 'left')
  expect([readTaskDetailViewMode(), readTaskDetailSideDock()]).toEqual(['popup', 'right'])
  keepMode('full')
  localStorage.setItem('task-details-side-dock-version', 'right-default-v1')
  expect([readTaskDetailViewMode(), readTaskDetailSideDock()]).toEqual(['full', 'left'])
  // The marker is right here but the mode is unknown, so normalizing it gives 'popup'.
  keepMode('sideways')
  expect(readTaskDetailViewMode()).toBe('popup')
})

test('a task opens with the panes that it will have, also when the window narrows', () => {
  render(<TaskOpeningDialog task={{ title: 'Stop double charges' }} onClose={close} />)
  const dialog = screen.getByRole('dialog', { name: 'Stop double charges' })
  expect([dialog.dataset.taskViewMode, isActivityShown()]).toEqual(['popup', true])
  // 1000 is below the 1024px limit. The dialog element found earlier is read again, so it has to
  // survive the change.
  act(() => happyDOM.setViewport({ width: 1000 }))
  expect([dialog.dataset.taskCompact, isActivityShown()]).toEqual(['true', false])
  fireEvent.keyDown(document, { key: 'Escape' })
  expect(close).toHaveBeenCalledOnce()
})

test('beside the page, a click on the page does not close the task', () => {
  keepMode('side')
  render(<TaskOpeningDialog onClose={close} />)
  expect(isActivityShown()).toBe(false)
  fireEvent.pointerDown(document.body)
  fireEvent.click(document.body)
  expect(close).not.toHaveBeenCalled()
})

test('a task that can not be opened can be tried again', () => {
  const retry = vi.fn<() => void>()
  render(<TaskOpeningDialog task={{ name: 'Plans' }} error onClose={close} onRetry={retry} />)
  expect(screen.getByRole('alert').textContent).toContain('Could not open task')
  fireEvent.click(screen.getByRole('button', { name: 'Try again' }))
  expect(retry).toHaveBeenCalledOnce()
  fireEvent.click(screen.getByRole('button', { name: 'Back' }))
  expect(close).toHaveBeenCalledOnce()
})
