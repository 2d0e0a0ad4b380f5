import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { NewLines } from '#client/ui/editors/NewLines.tsx'

test('of several pasted lines only those that were refused come back into the field', async () => {
  const add = async (text: string) => {
    if (text === 'Poles') throw new Error('Too many poles')
    return text === 'Pegs' ? null : text
  }
  render(<NewLines label="New item" placeholder="" draft="items" onAdd={texts => texts.map(add)} />)
  const field = screen.getByLabelText<HTMLInputElement>('New item')
  fireEvent.paste(field, { clipboardData: { getData: () => '- Tent\n- Poles\n- Rope\n- Pegs' } })
  await screen.findByRole('alert')
  expect(field.value).toBe('Poles, Pegs')
})
