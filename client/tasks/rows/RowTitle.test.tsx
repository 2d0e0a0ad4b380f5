import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { RowTitle } from '#client/tasks/rows/RowTitle.tsx'

test.each<[how: string, key: string | null, saved: (string | undefined)[]]>([
  ['a colleague takes the row away', null, ['Big tent']],
  ['the person confirms it', 'Enter', ['Big tent']],
  ['the person gives it up', 'Escape', [undefined]],
])('a new title is saved once, or not at all, when %s', (_, key, saved) => {
  const ended: (string | undefined)[] = []
  const { unmount } = render(<RowTitle title="Tent" onEnd={title => ended.push(title)} />)
  const field = screen.getByRole('textbox')
  fireEvent.change(field, { target: { value: 'Big tent ' } })
  if (key) fireEvent.keyDown(field, { key })
  unmount()
  expect(ended).toEqual(saved)
})
