import { fireEvent, render, screen } from '@testing-library/react'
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
    <>
      <SidebarPlace />
      <AppNavigation
        title="Email"
        subtitle="Example"
        groups={groups}
        active={active}
        onSelect={onSelect}
        storageKey="test"
      />
    </>
  )
  const { rerender } = render(navigation('inbox'))
  expect(screen.queryByRole('button', { name: 'Drafts' })).toBeNull()
  fireEvent.click(screen.getByRole('button', { name: 'Expand More' }))
  fireEvent.click(screen.getByRole('button', { name: 'Drafts' }))
  expect(onSelect).toHaveBeenCalledWith('drafts')
  fireEvent.click(screen.getByRole('button', { name: 'Collapse More' }))
  expect(JSON.parse(localStorage.getItem('test:sections')!)).toEqual({ more: false })
  rerender(navigation('drafts'))
  expect((await screen.findByRole('button', { name: 'Drafts' })).getAttribute('aria-current')).toBe('page')
})
