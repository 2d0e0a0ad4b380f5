import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { NumberFieldInput } from '#client/ui/fields/NumberFieldInput.tsx'
import { showWrongField } from '#client/ui/kit/showWrongField.ts'

afterEach(cleanup)

const onChange = vi.fn<(value: number | null) => void>()
const field = (value: number | null, commitOnBlur = true) => (
  <NumberFieldInput label="Budget" value={value} onChange={onChange} commitOnBlur={commitOnBlur} />
)
const input = () => screen.getByLabelText<HTMLInputElement>('Budget')
const type = (value: string) => fireEvent.change(input(), { target: { value } })

test('a number is saved when somebody leaves it, and what is none leaves the old one', () => {
  render(field(1250.5))
  expect(input().value).toBe('1,250.5')
  fireEvent.focus(input())
  type('1300')
  fireEvent.blur(input())
  expect(onChange.mock.calls).toEqual([[1300]])
  fireEvent.focus(input())
  type('12a')
  fireEvent.blur(input())
  expect(input().value).toBe('1,250.5')
  fireEvent.focus(input())
  type('7')
  fireEvent.keyDown(input(), { key: 'Escape' })
  fireEvent.blur(input())
  expect(onChange).toHaveBeenCalledOnce()
})

test('whoever comes with Tab types over the number', async () => {
  render(field(1250.5))
  input().select()
  fireEvent.focus(input())
  await Promise.resolve()
  expect([input().value, input().selectionStart, input().selectionEnd]).toEqual(['1250.5', 0, 6])
})

test('whoever only looks at a number does not undo what somebody else makes of it meanwhile', () => {
  onChange.mockClear()
  const { rerender } = render(field(5))
  fireEvent.focus(input())
  rerender(field(6))
  fireEvent.blur(input())
  expect(onChange).not.toHaveBeenCalled()
  expect(input().value).toBe('6')
})

test('in a form each digit counts, also the last one that is deleted', () => {
  onChange.mockClear()
  render(field(null, false))
  fireEvent.focus(input())
  for (const text of ['1', '12', '']) type(text)
  expect(onChange.mock.calls).toEqual([[1], [12], [null]])
})

test.each([
  ['2.500.000', false],
  ['1.250,50', false],
  ['1.250,50', true],
])(
  'no part of “%s” is taken for a number, and its form is not sent before somebody has corrected it',
  (text, ownSave) => {
    onChange.mockClear()
    render(<form>{field(null, ownSave)}</form>)
    fireEvent.focus(input())
    for (let end = 1; end <= text.length; end++) type(text.slice(0, end))
    fireEvent.blur(input())
    expect(onChange.mock.lastCall?.[0] ?? null).toBeNull()
    expect([input().value, input().getAttribute('aria-invalid')]).toEqual([text, 'true'])
    expect(showWrongField(document.querySelector('form'))).toBe(true)

    fireEvent.focus(input())
    expect(input().value).toBe(text)
    type('2500000')
    fireEvent.blur(input())
    expect(onChange).toHaveBeenLastCalledWith(2_500_000)
    expect(showWrongField(document.querySelector('form'))).toBe(false)
  },
)

test.each([
  ['۸۵۰/۰۰۰', true, 850_000],
  ['1/250/000', true, 1_250_000],
  ['-۸۵۰/۰۰۰', true, -850_000],
  ['۸۵۰/۵', true, 850.5],
  ['۱/۵۰۰', false, 1.5],
])('“%s” in a field for money (%s) is %s', (text, isMoney, meant) => {
  render(<NumberFieldInput label="Budget" value={null} isMoney={isMoney} onChange={onChange} />)
  type(text)
  expect(onChange).toHaveBeenLastCalledWith(meant)
})
