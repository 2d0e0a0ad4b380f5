import { render, screen, within } from '@testing-library/react'
import { expect, test } from 'vitest'
import { NegotiationHistory } from '#client/interactions/terms/NegotiationHistory.tsx'
import type { InteractionProposal } from '#common/interactions/functions.ts'
import { defaultTerms } from '#common/interactions/terms.ts'

const version = (revision: number | string, more: Partial<InteractionProposal> = {}) =>
  ({
    id: `v${revision}`,
    revision,
    author_workspace_id: 'a',
    author_email: 'ada@example.com',
    created_at: '2026-01-01T10:00:00Z',
    status: 'COUNTERED',
    terms: defaultTerms('a'),
    participant_config: { a: [{ email: 'ada@example.com', role: 'ADMIN' }] },
    ...more,
  }) as InteractionProposal

test('each version says what it has changed, the newest first, whatever their numbers are made of', () => {
  const terms = { ...defaultTerms('a'), storagePayerWorkspaceId: 'b', memberCanAssign: true }
  render(
    <NegotiationHistory
      workspaces={[
        { id: 'a', name: 'Acorn' },
        { id: 'b', name: 'Birch' },
      ]}
      proposals={[
        version('9'),
        version('10', { terms, status: 'DECLINED', answer: 'Too early for us' }),
        version('11', { terms, participant_config: { b: [{ email: 'bo@example.com', role: 'ROUTER' }] } }),
      ]}
    />,
  )
  expect(screen.getByText('Answer: Too early for us')).toBeTruthy()
  const changes = screen.getAllByRole('list').flatMap(list =>
    list.tagName === 'UL'
      ? [
          within(list)
            .getAllByRole('listitem')
            .map(item => item.textContent),
        ]
      : [],
  )
  expect(changes).toEqual([
    ['Participants: Birch: 1 people · 0 admins · 1 routers'],
    ['Storage payer: Birch', 'Ordinary member assignment: Enabled'],
    ['Initial proposal'],
  ])
})
