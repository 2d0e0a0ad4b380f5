import { fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { expect, test, vi } from 'vitest'
import { OptionsEditor } from '#client/crm/properties/editor/OptionsEditor.tsx'
import type { PropertyPartProps } from '#client/crm/properties/editor/PropertyEditor.tsx'

function Editor() {
  const [form, setForm] = useState({ options: ['North'] } as PropertyPartProps['form'])
  return <OptionsEditor form={form} change={changes => setForm({ ...form, ...changes })} />
}

test('whoever adds an option writes it at once', async () => {
  render(<Editor />)
  fireEvent.click(screen.getByRole('button', { name: 'Add option' }))
  await vi.waitFor(() => expect(document.activeElement).toBe(screen.getByRole('textbox', { name: 'Option 2' })), 2000)
})
