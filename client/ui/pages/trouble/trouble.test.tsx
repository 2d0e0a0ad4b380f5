import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import AppUpdateDialog from '#client/ui/pages/trouble/AppUpdateDialog.tsx'

test('an update can wait behind the page, and the next one shows again', () => {
  const update = (active: boolean) => <AppUpdateDialog open updateActive={active} onCheck={() => {}} />
  const { rerender } = render(update(true))
  fireEvent.click(screen.getByRole('button', { name: 'Hide' }))
  expect(screen.queryByRole('dialog')).toBeNull()
  fireEvent.click(screen.getByRole('button', { name: 'New version' }))
  fireEvent.click(screen.getByRole('button', { name: 'Hide' }))
  rerender(update(false))
  expect(screen.getByRole('dialog', { name: 'A newer Ririda is on its way in' })).toBeTruthy()
})
