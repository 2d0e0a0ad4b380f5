import { act, render, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { type Auth, AuthContext } from '#client/core/session/useAuth.ts'
import SwitchHint from '#client/shell/simple/SwitchHint.tsx'

const user = { id: 'ada', simple_view_available: true } as NonNullable<Auth['user']>
const page = (isShown: boolean) => (
  <AuthContext value={{ user } as Auth}>
    <input aria-label="Text" />
    {isShown && <SwitchHint>Simple</SwitchHint>}
  </AuthContext>
)

test('the hint leaves whoever writes where they are, and no key that comes first switches the view', () => {
  const { rerender } = render(page(false))
  const text = screen.getByLabelText('Text')
  act(() => text.focus())
  rerender(page(true))
  screen.getByRole('dialog', { name: 'This is the advanced view' })
  expect(document.activeElement).toBe(text)

  rerender(page(false))
  act(() => text.blur())
  rerender(page(true))
  expect(document.activeElement).toBe(screen.getByRole('dialog'))
})
