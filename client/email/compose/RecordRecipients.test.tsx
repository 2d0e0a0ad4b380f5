import { render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { RecordRecipients } from '#client/email/compose/RecordRecipients.tsx'

const sara = { customer_id: 'sara', name: 'Sara', address: 'sara@mail.test', permitted: [] }

test.each([
  ['whom the person sees no address', [], /Nobody here has an email address that you can see/],
  ['who has not agreed to it', [sara], /Nobody here has agreed to such messages/],
  ['who wants no more of them', [{ ...sara, refused: ['SERVICE'] }], /^Nobody here wants such messages any more/],
])('a new mail to a customer %s says why it can go to nobody', async (_, known, words) => {
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url }) => ({
    data: url?.includes('listRecordRecipients') ? { data: known } : [],
  }))
  render(
    <MemoryRouter>
      <RecordRecipients
        content={{ subject: '', text: '', recipients: [], attachments: [] }}
        about={{ record_id: 'deal', purpose: 'SERVICE' }}
        onChange={() => {}}
      />
    </MemoryRouter>,
  )
  expect((await screen.findByRole('status')).textContent).toMatch(words)
})
