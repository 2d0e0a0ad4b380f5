import { render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { InboxSubjects } from '#client/inbox/shared/InboxSubjects.tsx'
import { useInboxWords } from '#client/inbox/shared/useInboxWords.ts'
import { QUOTE } from '#common/inbox/quotes.ts'

test('news of a customer says who that is, as far as the person may know it', async () => {
  const conversations = [
    { id: 'known', label: 'Sara', phone: '+989121110000' },
    { id: 'new', label: '', phone: '+989121110001' },
    { id: 'hidden', label: '' },
  ]
  const items = conversations.map(({ id }) => ({
    title: 'New message from a customer',
    message: QUOTE,
    quoted: { entity: 'CrmConversation', id } as const,
  }))
  const Preview = ({ item }: { item: (typeof items)[number] }) => <li>{useInboxWords(item).preview}</li>
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url }) => ({
    data: url?.includes('CrmConversation') ? conversations : [],
  }))
  render(
    <InboxSubjects workspaceId="workspace" items={items}>
      {items.map(item => (
        <Preview key={item.quoted.id} item={item} />
      ))}
    </InboxSubjects>,
  )
  await screen.findByText('Sara')
  expect(screen.getAllByRole('listitem').map(row => row.textContent)).toEqual(['Sara', '+989121110001', 'A visitor'])
})
