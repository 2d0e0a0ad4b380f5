import { fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { expect, test } from 'vitest'
import { newField } from '#client/forms/builder/editForm.ts'
import { OptionsEditor } from '#client/forms/builder/OptionsEditor.tsx'

function Editor({ begin = newField('DROPDOWN', 'en').options! }) {
  const [options, setOptions] = useState(begin)
  const field = { ...newField('DROPDOWN', 'en'), options }
  return <OptionsEditor field={field} onChange={setOptions} onRename={() => {}} />
}
const line = (number: number) => screen.getByRole<HTMLInputElement>('textbox', { name: `Option ${number}` })
const written = () => screen.getAllByRole<HTMLInputElement>('textbox').map(({ value }) => value)

test('whoever types one option after another leaves none behind that nobody has named', () => {
  render(<Editor />)
  line(1).focus()
  for (const [at, value] of ['A1', 'A2', 'B1'].entries()) {
    if (at) fireEvent.keyDown(document.activeElement!, { key: 'Enter' })
    fireEvent.change(document.activeElement!, { target: { value } })
  }
  expect(written()).toEqual(['A1', 'A2', 'B1'])
})

test.each([
  ['in place of the one that was selected', undefined, 1, 0, ['A1', 'A2', 'B1']],
  ['after one that has a name', ['None', 'Other'], 1, 4, ['None', 'A1', 'A2', 'B1', 'Other']],
])('a list that somebody has copied becomes an option for each of its lines, %s', (_, begin, at, cursor, expected) => {
  render(<Editor begin={begin} />)
  line(at).setSelectionRange(cursor, line(at).value.length)
  fireEvent.paste(line(at), { clipboardData: { getData: () => '•\tA1\r\n•\tA2\r\n•\tB1\r\n' } })
  expect(written()).toEqual(expected)
  expect(document.activeElement).toHaveProperty('value', 'B1')
})
