import { fireEvent, render, screen, waitFor } from '@testing-library/react'
import { useState } from 'react'
import { expect, test, vi } from 'vitest'
import FieldEditor from '#client/tasks/rows/FieldEditor.tsx'
import type { RecordOf } from '#common/core/records.ts'
import type { CustomField } from '#common/fields/customFields.ts'

test.each([
  { field_type: 'number', value: 4800, corrected: 5000 },
  { field_type: 'money', value: { amount: 4800, currency: 'EUR' }, corrected: { amount: 5000, currency: 'EUR' } },
])('a $field_type in a list stays until what somebody types over it can be read', async answer => {
  const { field_type, value, corrected } = answer
  const field = { id: 'price', name: 'Price', field_type } as CustomField
  const onChange = vi.fn<(value: unknown) => void>()
  function Cell() {
    const [open, onOpenChange] = useState(false)
    return (
      <FieldEditor task={{ id: 'tent' } as RecordOf<'Task'>} {...{ field, value, onChange, open, onOpenChange }}>
        <button type="button">Cell</button>
      </FieldEditor>
    )
  }
  render(<Cell />)
  const input = () => screen.queryByRole<HTMLInputElement>('textbox', { name: 'Price' })
  function write(text: string) {
    fireEvent.focus(input()!)
    fireEvent.change(input()!, { target: { value: text } })
    fireEvent.keyDown(input()!, { key: 'Enter' })
  }
  fireEvent.click(screen.getByRole('button', { name: 'Cell' }))
  write('5000 €')
  expect([input()?.value, input()?.getAttribute('aria-invalid')]).toEqual(['5000 €', 'true'])
  await new Promise(resolve => setTimeout(resolve)) // from then on it hears of a press beside it
  fireEvent.pointerDown(document.body)
  input()?.blur()
  fireEvent.click(document.body)
  await waitFor(() => expect(input()).toBeNull())
  expect(onChange).not.toHaveBeenCalled()

  fireEvent.click(screen.getByRole('button', { name: 'Cell' }))
  expect(input()?.value).toBe('4800')
  write('5000')
  expect(input()).toBeNull()
  expect(onChange.mock.calls).toEqual([[corrected]])
})

test.each([
  ['Escape leaves what stood there', '5000', () => fireEvent.keyDown(document.activeElement!, { key: 'Escape' }), []],
  ['a page that closes takes nothing along', '5000', () => fireEvent(window, new Event('pagehide')), [[5000]]],
  ['nor does a row that goes away', '5000', (unmount: () => void) => unmount(), [[5000]]],
  ['which leaves the old number if the new one can’t be read', '50 €', (unmount: () => void) => unmount(), []],
])('%s', async (_, text, leave, saved) => {
  const field = { id: 'price', name: 'Price', field_type: 'number' } as CustomField
  const onChange = vi.fn<(value: unknown) => void>()
  const task = { id: 'tent' } as RecordOf<'Task'>
  const { unmount } = render(
    <FieldEditor {...{ task, field, onChange }} value={4800}>
      <button type="button">Cell</button>
    </FieldEditor>,
  )
  fireEvent.click(screen.getByRole('button', { name: 'Cell' }))
  const input = await screen.findByRole('textbox', { name: 'Price' })
  input.focus()
  fireEvent.change(input, { target: { value: text } })
  leave(unmount)
  unmount()
  expect(onChange.mock.calls).toEqual(saved)
})
