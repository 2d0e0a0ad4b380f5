import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { AddTaskRow } from '#client/tasks/rows/AddTaskRow.tsx'

test('what is typed is there again after the row went away, unless the person gave it up', () => {
  const open = () =>
    render(
      <AddTaskRow
        label="New"
        placeholder=""
        draft="subtask:tent"
        place={{ workspaceId: null }}
        add={() => Promise.resolve()}
        onClose={() => {}}
      />,
    )
  const field = () => screen.getByRole<HTMLInputElement>('textbox', { name: 'New' })
  const first = open()
  fireEvent.change(field(), { target: { value: 'Pegs' } })
  first.unmount()
  const second = open()
  expect(field().value).toBe('Pegs')
  fireEvent.keyDown(field(), { key: 'Escape' })
  second.unmount()
  open()
  expect(field().value).toBe('')
})
