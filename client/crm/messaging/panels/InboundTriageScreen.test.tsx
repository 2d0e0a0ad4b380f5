/*
 * Renders the triage screen against faked answers and checks that a text written by a colleague
 * carries the name of its author.
 */
import { render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { AuthContext } from '#client/core/session/useAuth.ts'
import { CrmPageContext } from '#client/crm/foundation/shared/crmPage.ts'
import InboundTriageScreen from '#client/crm/messaging/panels/InboundTriageScreen.tsx'

/**
 * Keyed by the kind of record, as that name is looked for in the address of a request. The message
 * points to the conversation by its id, and its author is somebody other than the signed-in user,
 * so the two names cannot be mistaken for one another.
 */
const rows = {
  CrmConversation: [{ id: 'talk', channel: 'SMS', contact: '+989125550001', label: 'Sara' }],
  CrmMessage: [
    {
      id: 'text',
      conversation_id: 'talk',
      authorship: 'STAFF',
      body: 'Two lamps?',
      state: 'ACCEPTED',
      created_by: 'bea@example.com',
    },
  ],
}

test('a text of a colleague stands there with their name', async () => {
  // Any kind that is not listed above answers with an empty list, so panels and inboxes count as
  // none and the screen still renders its conversations.
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url }) => ({
    data: Object.entries(rows).find(([kind]) => url?.includes(kind))?.[1] ?? [],
  }))
  render(
    <MemoryRouter>
      <AuthContext value={{ user: { email: 'ada@example.com' } } as never}>
        <CrmPageContext value={{ section: 'inbound', open: () => {}, sections: null }}>
          <InboundTriageScreen />
        </CrmPageContext>
      </AuthContext>
    </MemoryRouter>,
  )
  // The line with the author follows the text as its next sibling, so this breaks if something is
  // put between the two. The name is matched at the start and in any case.
  expect((await screen.findByText('Two lamps?')).nextSibling?.textContent).toMatch(/^bea/i)
})
