import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { RiridaUser } from '#client/ui/icons/RiridaUser.ts'
import { SettingsDisclosure } from '#client/ui/settings/SettingsDisclosure.tsx'
import { SettingsPanel } from '#client/ui/settings/SettingsPanel.tsx'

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
