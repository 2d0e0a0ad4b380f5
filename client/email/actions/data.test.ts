import { expect, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { changeOnServer, type PlacedMail } from '#client/email/actions/data.ts'

test('more mails than one request takes follow in the next', async () => {
  const asked = vi.spyOn(httpClient, 'request').mockImplementation(async ({ data }) => {
    const mails = (data as { mails: { source_id: string }[] }).mails.map(({ source_id: id }) => ({ id }))
    return { data: { data: { outcome: 'ACKNOWLEDGED', mails } } }
  })
  const mails = Array.from({ length: 60 }, (_, at) => ({
    mail: { id: `mail-${at}`, connectionId: 'box', locations: [] },
    folderId: 'inbox',
  })) as object[] as PlacedMail[]
  await changeOnServer(mails, { folder: { id: 'boats', path: 'Boats' }, isCopy: true })
  const counts = asked.mock.calls.map(([{ data }]) => (data as { mails: object[] }).mails.length)
  expect(counts).toEqual([50, 10])
})
