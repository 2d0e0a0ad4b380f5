/*
 * Fires keys at a select without a pause between them, and expects the choice that a slow typist
 * would get.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'

// The list opens on 'edit': two steps up lead to 'view', one down to 'manage'. In 'Can v' the
// space is part of the text.
test.each([
  [['Enter', 'C', 'a', 'n', ' ', 'v', 'Enter'], 'view'],
  [['Enter', 'ArrowUp', 'ArrowUp', 'Enter'], 'view'],
  [['Enter', 'ArrowDown', 'Enter'], 'manage'],
])('a choice counts however fast somebody types %j', async (keys, choice) => {
  const choose = vi.fn<(value: string) => void>()
  render(
    <Select defaultValue="edit" onValueChange={choose}>
      <SelectTrigger>
        <SelectValue />
      </SelectTrigger>
      <SelectContent>
        <SelectItem value="view">Can view</SelectItem>
        <SelectItem value="comment">Can comment</SelectItem>
        <SelectItem value="edit">Can edit</SelectItem>
        <SelectItem value="manage">Full access</SelectItem>
      </SelectContent>
    </Select>,
  )
  screen.getByRole('combobox').focus()
  // The focus moves from button to list on the way, so it is looked up for each key.
  for (const key of keys) fireEvent.keyDown(document.activeElement!, { key })
  await vi.waitFor(() => expect(screen.queryByRole('listbox')).toBeNull())
  expect(choose.mock.calls).toEqual([[choice]])
})
