import { fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { expect, test } from 'vitest'
import { OptionsEditor } from '#client/crm/properties/editor/OptionsEditor.tsx'
import type { PropertyPartProps } from '#client/crm/properties/editor/PropertyEditor.tsx'

function Editor({ of = { options: ['North'] } }: { of?: Partial<PropertyPartProps['form']> }) {
  const [form, setForm] = useState(of as PropertyPartProps['form'])
  return <OptionsEditor form={form} change={changes => setForm({ ...form, ...changes })} />
}

test('whoever adds an option writes it at once', () => {
  render(<Editor />)
  fireEvent.click(screen.getByRole('button', { name: 'Add option' }))
  expect(document.activeElement).toBe(screen.getByRole('textbox', { name: 'Option 2' }))
  fireEvent.change(document.activeElement!, { target: { value: 'South' } })
  fireEvent.keyDown(document.activeElement!, { key: 'Enter' })
  expect(document.activeElement).toBe(screen.getByRole('textbox', { name: 'Option 3' }))
  fireEvent.keyDown(document.activeElement!, { key: 'Backspace' })
  expect(document.activeElement).toBe(screen.getByRole('textbox', { name: 'Option 2' }))
})

test.each([
  ['a new one', 3, ['Doors', 'Doors and windows'], 'Doors'],
  ['one that gets another name', 1, ['Do', '', 'Windows', 'Windows and doors '], 'Windows and doors'],
])('subcategories stay with their category, whatever somebody writes on the way: %s', (_, line, written, parent) => {
  const parents = { Handles: 'Doors', Panes: 'Windows' }
  const options = ['Doors', 'Handles', '', 'Windows', 'Panes']
  render(<Editor of={{ catalogRole: 'CATEGORY', options, categoryParents: parents }} />)
  const field = screen.getByRole('textbox', { name: `Option ${line}` })
  fireEvent.focus(field)
  for (const value of written) fireEvent.change(field, { target: { value } })
  fireEvent.blur(field)
  expect(screen.getByRole('combobox', { name: 'Parent: Handles' }).textContent?.trim()).toBe(parent)
  expect(screen.getByRole('combobox', { name: 'Parent: Panes' }).textContent).toBe('Windows')
})
