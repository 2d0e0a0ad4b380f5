import { act, fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { conversationScope } from '#client/chat/conversationScope.ts'
import SavedRepliesDialog from '#client/chat/savedReplies/SavedRepliesDialog.tsx'
import { readDraft, writeDraft } from '#client/core/device/drafts.ts'

const replies = [{ id: '1', title: 'Thanks', body: 'Thank you for writing.' }]
vi.mock('#client/core/data/useRecords.ts', async actual => ({
  ...(await actual<object>()),
  useRecords: () => ({ records: replies, isLoading: false, error: null }),
}))
const create = vi.hoisted(() => vi.fn<(reply: object) => Promise<object>>(async reply => reply))
vi.mock('#client/core/data/entities.ts', async actual => ({
  ...(await actual<object>()),
  entities: { ChatSavedReply: { create } },
}))

test('a saved reply is added to what is begun, and a new one without a title is called by how it begins', async () => {
  const onClose = vi.fn<() => void>()
  const scope = conversationScope('team')
  writeDraft(scope, 'Hello Ben.')
  render(<SavedRepliesDialog channelId="team" onClose={onClose} />, { wrapper: MemoryRouter })

  const entry = screen.getByLabelText<HTMLTextAreaElement>('New reply')
  fireEvent.change(entry, { target: { value: ` ${'x'.repeat(100)} ` } })
  await act(async () => fireEvent.click(screen.getByRole('button', { name: 'Save' })))
  expect(create).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({ title: 'x'.repeat(40), body: 'x'.repeat(100) }),
  )
  expect([entry.value, onClose.mock.calls.length]).toEqual(['', 0])

  await act(async () => fireEvent.click(screen.getByRole('button', { name: 'Thanks' })))
  expect(readDraft(scope)).toBe('Hello Ben.\nThank you for writing.')
  expect(onClose).toHaveBeenCalledOnce()
})
