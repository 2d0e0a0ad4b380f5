import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { FloatingPasswordInput } from '#client/account/password/FloatingPasswordInput.tsx'
import { RiridaFloatingInput } from '#client/account/password/RiridaFloatingInput.tsx'
import { PasswordStrengthChecklist } from '#client/account/shared/password/PasswordStrengthChecklist.tsx'

test('a password can be read while it is typed, each field by itself', () => {
  render(
    <>
      <FloatingPasswordInput label="New" />
      <FloatingPasswordInput label="Again" />
    </>,
  )
  fireEvent.click(screen.getAllByRole('button', { name: 'Show password' })[0]!)
  expect(['New', 'Again'].map(name => screen.getByLabelText<HTMLInputElement>(name).type)).toEqual(['text', 'password'])
  expect(screen.getByRole('button', { name: 'Hide password' }).getAttribute('aria-pressed')).toBe('true')
})

test.for([
  [['aB3!efgh', '', ''], 'Strong', [], ['Passwords match', 'Different from current password']],
  [['Abcdefgh', 'Abc', 'Old-1234'], 'Good', ['Passwords do not match'], ['One number', 'One special character']],
  [['aB3!efgh', 'aB3!efgh', 'aB3!efgh'], 'Strong', ['Must differ from current password'], []],
] as const)('for %j people read "%s", and what is missing', ([typed, strength, failed, open]) => {
  const [password, confirmPassword, currentPassword] = typed
  const { container } = render(
    <PasswordStrengthChecklist {...{ password, confirmPassword, currentPassword }} includeMatch includeDifferent />,
  )
  const read = (mark: string) => [...container.querySelectorAll(mark)].map(row => row.textContent)
  expect(read('[data-password-strength]')).toEqual([strength])
  expect(read('[data-failed]')).toEqual(failed)
  expect(read('[data-met=false]:not([data-failed])')).toEqual(open)
})

test('what is wrong with a field comes before what is right', () => {
  const { rerender } = render(<RiridaFloatingInput label="Code" error="Unknown code" successText="Fine" />)
  const field = screen.getByLabelText<HTMLInputElement>('Code')
  const help = () => document.getElementById(field.getAttribute('aria-describedby')!)!.textContent
  expect([help(), field.getAttribute('aria-invalid')]).toEqual(['Unknown code', 'true'])
  rerender(<RiridaFloatingInput label="Code" error successText="Fine" />)
  expect([help(), field.getAttribute('aria-invalid')]).toEqual(['Fine', 'true'])
})
