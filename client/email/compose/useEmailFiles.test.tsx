import { fireEvent, render, renderHook, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import SourceAttachmentPicker from '#client/email/compose/attach/SourceAttachmentPicker.tsx'
import { startDraft } from '#client/email/compose/draftKeeper.ts'
import { useEmailFiles } from '#client/email/compose/useEmailFiles.ts'

const files = ['contract.pdf', 'page.html'].map(filename => ({ filename, contentType: '', size: 9, inline: false }))
const mail = { id: 'mail', file: '/mail.eml', parsed: { subject: 'Contract', attachments: files } }

test('a file of a received mail goes into the draft with the mail in which it lies', async () => {
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url }) => ({
    data: url?.includes('RetrievedMessage') ? [mail] : [],
  }))
  const draft = startDraft('box', { subject: '', text: '', recipients: [], attachments: [] })
  const Picker = () => <SourceAttachmentPicker uploads={useEmailFiles(draft).uploads} onClose={() => {}} />
  render(<Picker />)
  fireEvent.click(await screen.findByRole('checkbox', { name: /contract.pdf/ }))
  // What could act on the device of whoever opens it cannot be sent.
  expect(screen.queryByRole('checkbox', { name: /page.html/ })).toBeNull()
  fireEvent.click(screen.getByRole('button', { name: 'Attach original file' }))
  await vi.waitFor(() =>
    expect(draft.getSnapshot().content.attachments).toMatchObject([
      { file_name: 'contract.pdf', source: { sourceId: 'mail', index: 0 } },
    ]),
  )
})

test('a picture of an email that a colleague may not send any more shows, whoever had received it', async () => {
  const source = { sourceId: 'theirs', index: 4 }
  const sent = {
    id: 'left',
    attachments: [
      { id: 'plan', file_url: '/plan' },
      { id: 'pier', source },
    ],
  }
  vi.spyOn(httpClient, 'request').mockResolvedValue({ data: sent })
  const fetched = vi.spyOn(window, 'fetch').mockResolvedValue(new Response('pier'))
  const pier = { id: 'pier', file_name: 'pier.png', file_type: 'image/png', size: 4, content_id: 'pier@mail', source }
  const content = { subject: '', text: '', recipients: [], attachments: [pier], in_place_of: 'left' }
  const { inline } = renderHook(() => useEmailFiles(startDraft('box', content))).result.current
  const picture = await inline.load(inline.attachments[0]!, new AbortController().signal)
  expect(await picture.text()).toBe('pier')
  expect(fetched.mock.lastCall![0]).toMatch(/email\/sent\/left\/attachments\/1$/)
})
