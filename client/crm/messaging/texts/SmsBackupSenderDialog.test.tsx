import { render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { AuthContext } from '#client/core/session/useAuth.ts'
import SmsBackupSenderDialog from '#client/crm/messaging/texts/SmsBackupSenderDialog.tsx'

const panel = { id: 'panel', name: 'Desk', provider: 'FARAPAYAMAK', allowedSenderLines: ['30001'] }
const from = { channel_id: 'panel', line: '30001' }

test.each([
  ['NOT_SUBMITTED', 'Send from there', true],
  ['QUEUED', 'Keep this backup', false],
])('where there is one line, a text that is %s can leave from it: "%s" %s', async (state, name, isOffered) => {
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url }) => ({
    data: url?.includes('SmsPanel') ? [panel] : [],
  }))
  const message = { id: 'text', conversation_id: 'talk', state, from, body: 'It leaves today.' } as never
  render(
    <MemoryRouter>
      <AuthContext value={{ user: { email: 'ada@example.com' } } as never}>
        <SmsBackupSenderDialog message={message} onClose={() => {}} />
      </AuthContext>
    </MemoryRouter>,
  )
  const isClosed = () => screen.getByRole<HTMLButtonElement>('button', { name }).disabled
  await vi.waitFor(() => expect([isClosed(), !!screen.queryByText(/no other line/)]).toEqual([!isOffered, !isOffered]))
})
