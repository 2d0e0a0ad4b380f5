import { fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { AppNavigation } from '#client/ui/sidebar/AppNavigation.tsx'
import { SidebarPlace } from '#client/ui/sidebar/SidebarPart.tsx'

const groups = [
  { id: 'mail', label: 'Mail', items: [{ id: 'inbox', label: 'Inbox' }] },
  { id: 'more', label: 'More', collapsible: true, items: [{ id: 'drafts', label: 'Drafts' }] },
]

test('groups stay as the person has left them, and open for what they go to', async () => {
  localStorage.setItem('test:sections', '[1]') // nothing that this has stored
  const onSelect = vi.fn<(id: string) => void>()
  const navigation = (active: string) => (
    <MemoryRouter>
      <SidebarPlace />
      <AppNavigation
        title="Email"
        subtitle="Example"
        groups={groups}
        active={active}
        onSelect={onSelect}
        addressOf={id => `/Email/${id}`}
        storageKey="test"
      />
    </MemoryRouter>
  )
  const { rerender } = render(navigation('inbox'))
  expect(screen.queryByRole('link', { name: 'Drafts' })).toBeNull()
  fireEvent.click(screen.getByRole('button', { name: 'Expand More' }))
  const drafts = screen.getByRole('link', { name: 'Drafts' })
  expect(drafts.getAttribute('href')).toBe('/Email/drafts')
  fireEvent.click(drafts, { ctrlKey: true })
  expect(onSelect).not.toHaveBeenCalled()
  fireEvent.click(drafts)
  expect(onSelect).toHaveBeenCalledWith('drafts')
  fireEvent.click(screen.getByRole('button', { name: 'Collapse More' }))
  expect(JSON.parse(localStorage.getItem('test:sections')!)).toEqual({ more: false })
  rerender(navigation('drafts'))
  expect((await screen.findByRole('link', { name: 'Drafts' })).getAttribute('aria-current')).toBe('page')
})
