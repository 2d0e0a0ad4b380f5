import { act, fireEvent, render, screen } from '@testing-library/react'
import { expect, onTestFinished, test, vi } from 'vitest'
import { LateSection } from '#client/account/shared/LateSection.tsx'
import { SettingsDisclosure } from '#client/account/shared/SettingsDisclosure.tsx'
import { SettingsPanel } from '#client/account/shared/SettingsPanel.tsx'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { RiridaUser } from '#client/ui/icons/RiridaUser.ts'

test('what a part shows is loaded each time somebody opens it, by the newest callback', () => {
  const [first, newest, onToggle] = [vi.fn<() => void>(), vi.fn<() => void>(), vi.fn<() => void>()]
  const { rerender } = render(<SettingsDisclosure title="Muted chats" onOpen={first} open />)
  const details = screen.getByText('Muted chats').closest('details')!
  fireEvent(details, new Event('toggle')) // as browsers do when it comes opened
  rerender(<SettingsDisclosure title="Muted chats" onOpen={newest} onToggle={onToggle} />)
  onToggle.mockClear()
  newest.mockClear()

  for (const isOpen of [true, false, true]) details.open = isOpen
  expect(onToggle).toHaveBeenCalledTimes(3)
  expect(newest).toHaveBeenCalledTimes(2)
  expect(first).not.toHaveBeenCalled()
})

test('a part that is always open loads when it comes, and when it has become one', () => {
  const onOpen = vi.fn<() => void>()
  const { rerender } = render(<SettingsDisclosure title="Chats" onOpen={onOpen} />)
  for (const status of ['1', '2']) {
    rerender(<SettingsDisclosure title="Chats" presentation="section" status={status} onOpen={onOpen} />)
    expect(onOpen).toHaveBeenCalledOnce()
  }
  expect(screen.getByRole('heading', { level: 3, name: 'Chats' })).toBeTruthy()
})

test('what is not said leaves no empty line', () => {
  const { container } = render(
    <>
      <SettingsPanel icon={RiridaUser} title="Profile" description="" />
      <SettingsDisclosure title="Devices" status="" />
    </>,
  )
  expect(container.querySelector('p, .settings-disclosure-status')).toBeNull()
})

test('a section that does not arrive opens when the connection is back, and what was typed beside it stays', async () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {})
  const send = vi.spyOn(globalThis, 'fetch').mockResolvedValue(new Response())
  onTestFinished(() => {
    log.mockRestore()
    send.mockRestore()
  })
  const load = vi.fn<() => Promise<{ default: () => string }>>()
  load.mockRejectedValueOnce(new TypeError('Failed to fetch dynamically imported module: /assets/Rules.js'))
  load.mockResolvedValueOnce({ default: () => 'Rules' })
  const Rules = lazyPage(load, 'Rules')
  const page = (isOpen: boolean) => (
    <>
      <input aria-label="Name" />
      {isOpen && <LateSection section={Rules} props={{}} waiting="Loading" />}
    </>
  )
  const { rerender } = render(page(false))
  fireEvent.change(screen.getByLabelText('Name'), { target: { value: 'Studio' } })
  await act(async () => rerender(page(true)))
  expect(screen.getByText('This part could not be loaded.')).toBeTruthy()
  await act(async () => window.dispatchEvent(new Event('online')))
  expect(screen.getByText('Rules')).toBeTruthy()
  expect(screen.getByLabelText<HTMLInputElement>('Name').value).toBe('Studio')
})
