import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { TextInPlace } from '#client/ui/editors/TextInPlace.tsx'

test('what is typed is saved once when the field is left or goes away, and not after Escape', () => {
  const onSave = vi.fn<(text: string, seen: string) => void>()
  // As an open task does, which leaves the field in the same moment.
  const { unmount } = render(
    <div role="none" onKeyDown={({ target }) => (target as HTMLElement).blur()}>
      <TextInPlace label="Item" value="Poles" onSave={onSave} />
    </div>,
  )
  const field = screen.getByLabelText('Item')
  const type = (value: string) => fireEvent.change(field, { target: { value } })
  field.focus()
  type('Four poles')
  fireEvent.keyDown(field, { key: 'Escape' })
  expect(onSave).not.toHaveBeenCalled()
  type('Six poles')
  fireEvent.blur(field)
  type('Pegs')
  unmount()
  expect(onSave.mock.calls).toEqual([
    ['Six poles', 'Poles'],
    ['Pegs', 'Poles'],
  ])
})
