import { fireEvent, render, screen } from '@testing-library/react'
import { AxiosError } from 'axios'
import { MemoryRouter } from 'react-router'
import { afterEach, expect, test, vi } from 'vitest'
import SignIn from '#client/account/pages/SignIn.tsx'
import { type Auth, AuthContext } from '#client/core/session/useAuth.ts'

afterEach(() => {
  localStorage.clear()
  for (const name of ['lang', 'dir']) document.documentElement.removeAttribute(name)
})

test('who is refused reads why in their language, and keeps the address they typed', async () => {
  const login = vi.fn<Auth['login']>()
  render(
    <AuthContext value={{ user: null, login } as unknown as Auth}>
      <SignIn />
    </AuthContext>,
    { wrapper: MemoryRouter },
  )
  const email = screen.getByLabelText<HTMLInputElement>('Email')
  fireEvent.change(email, { target: { value: ' ada@example.com ' } })
  fireEvent.change(screen.getByLabelText('Password'), { target: { value: ' secret ' } })
  const submit = async (problem: Error) => {
    login.mockRejectedValueOnce(problem)
    fireEvent.submit(email.form!)
    return (await screen.findByRole('alert')).textContent
  }

  expect(await submit(new Error('The e-mail address or the password is wrong.'))).toContain('password is wrong')
  expect(login).toHaveBeenCalledWith({ email: 'ada@example.com', password: ' secret ' })
  expect(email.value).toContain('ada@example.com')
  expect(await submit(new AxiosError('Network Error', 'ERR_NETWORK'))).toContain('cannot be reached')

  fireEvent.click(screen.getByText('فارسی'))
  expect(screen.getByRole('alert').textContent).toContain('سرور در دسترس نیست')
  expect([document.documentElement.dir, localStorage.getItem('language')]).toEqual(['rtl', 'fa'])
})
