import { fireEvent, render, screen } from '@testing-library/react'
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
