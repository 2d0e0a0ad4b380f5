import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { AuthContext } from '#client/core/session/useAuth.ts'
import { ResponseDialog } from '#client/interactions/terms/ResponseDialog.tsx'
import { ShellContext } from '#client/ui/frame/ShellContext.ts'
import type { Interaction } from '#common/interactions/functions.ts'
import { defaultTerms, toFullTerms } from '#common/interactions/terms.ts'

const sent = vi.hoisted(() => vi.fn<(input: { participants: object[] }) => Promise<void>>(async () => {}))
vi.mock('#client/interactions/data.ts', () => ({ resubmitInteraction: sent }))
vi.mock('#client/interactions/people/useColleagues.ts', () => ({
  useColleagues: () => ({ colleagues: [], isLoading: false, error: null, reload: () => {} }),
}))

test('whoever has proposed a full connection, and now wants chosen people, looks after it themselves', async () => {
  const terms = toFullTerms(defaultTerms('w'))
  const interaction = {
    id: 'both',
    terms,
    current_revision: 2,
    sender_workspace_id: 'w',
    receiver_workspace_id: 'p',
    sender_workspace: { id: 'w', name: 'Ours', logo_url: null },
    receiver_workspace: { id: 'p', name: 'Theirs', logo_url: null },
    latest_proposal: { terms, participant_config: { w: [{ email: 'bea', role: 'MEMBER' }] } },
  } as unknown as Interaction
  render(
    <AuthContext value={{ user: { email: 'Ada' } } as never}>
      <ShellContext value={{ workspaces: [{ id: 'w' }] } as never}>
        <ResponseDialog
          action="resubmit"
          interaction={interaction}
          workspaceId="w"
          onDone={() => {}}
          onClose={() => {}}
        />
      </ShellContext>
    </AuthContext>,
  )
  fireEvent.click(screen.getByRole('radio', { name: 'Controlled collaboration' }))
  fireEvent.click(screen.getByRole('button', { name: 'Continue' }))
  fireEvent.click(await screen.findByRole('button', { name: 'Send' }))
  await vi.waitFor(() => expect(sent).toHaveBeenCalled())
  expect(sent.mock.calls[0]![0].participants).toMatchObject([
    { email: 'bea', role: 'MEMBER' },
    { email: 'ada', role: 'ADMIN' },
  ])
})
