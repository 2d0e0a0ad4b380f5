import { render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { AuthContext } from '#client/core/session/useAuth.ts'
import { AnsweredMeanwhile } from '#client/email/compose/AnsweredMeanwhile.tsx'

test('whoever writes an answer reads that a colleague has answered since the mail came', async () => {
  const mail = { id: 'mail', threadId: 'thread', created_date: '2026-03-07T12:00:00.000Z' }
  const write = (created_by: string, minute: string, more = {}) => {
    const created_date = `2026-03-07T${minute}:00.000Z`
    return { id: minute, threadId: 'thread', state: 'QUEUED', created_by, created_date, snippet: minute, ...more }
  }
  const sent = [
    write('ada@example.com', '12:40'),
    write('olive@example.com', '12:30', { is_automatic: true }),
    write('olive@example.com', '12:20'),
    write('olive@example.com', '11:50'),
  ]
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url }) => ({
    data: url?.includes('RetrievedMessage') ? [mail] : url?.includes('OutgoingEmail') ? sent : [],
  }))
  render(
    <MemoryRouter>
      <AuthContext value={{ user: { email: 'ada@example.com' } } as never}>
        <AnsweredMeanwhile sourceId="mail" />
      </AuthContext>
    </MemoryRouter>,
  )
  expect(await screen.findByText(/has answered this in the meantime: 12:20/)).toBeTruthy()
})
