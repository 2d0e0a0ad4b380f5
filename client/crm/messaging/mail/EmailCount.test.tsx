import { render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { recordStore } from '#client/core/data/records.ts'
import { httpClient } from '#client/core/http/httpClient.ts'
import EmailCount from '#client/crm/messaging/mail/EmailCount.tsx'

test('nobody is counted who waits in a mailbox that is disconnected', async () => {
  recordStore.clear()
  const asked: unknown[] = []
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url, data }) => {
    if (url!.includes('/CrmEmailQuestion/'))
      return { data: { rows: [{ id: 'one', connection_id: 'shop' }], next: 'one', counts: { shop: 2, former: 3 } } }
    asked.push(data)
    return { data: [{ id: 'shop' }] }
  })
  render(<EmailCount />)
  expect(await screen.findByText('2')).toBeTruthy()
  expect(asked).toMatchObject([{ query: { id: ['former', 'shop'], disconnectedAt: null } }])
})
