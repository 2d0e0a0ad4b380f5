import { act, fireEvent, render, screen, within } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { summarizeOriginalMessage, summarizeOutgoingMessage } from '#client/email/shared/list/messageSummary.ts'
import { MessageTable } from '#client/email/shared/list/MessageTable.tsx'
import { buildServerActionRequest } from '#client/email/shared/list/serverActions.ts'
import { messageThreadKey } from '#common/email/threadKey.ts'

const parsed = {
  from: [{ name: ' ', address: 'henrik@example.com' }],
  to: [],
  cc: [],
  replyTo: [],
  subject: ' Pier 3 ',
  text: 'Good\n\n morning',
  date: 'Fri, 06 Mar 2026 09:48:00 +0000',
  attachments: [],
  references: [],
  review: [],
}
const message = { parsed, locations: [], created_date: '2026-03-07T00:00:00.000Z' }
const readIn = (seen: boolean) => ({ seen }) as never

test('a row says who has written what, however little the sender has filled in', () => {
  expect(summarizeOriginalMessage(message)).toMatchObject({
    name: 'henrik@example.com',
    subject: 'Pier 3',
    snippet: 'Good morning',
    dateKind: 'MESSAGE',
    read: 'UNKNOWN',
    needsReview: false,
  })
  const strange = { ...parsed, from: [], subject: '', date: 'x'.repeat(65), review: ['TWO_SENDERS'] }
  expect(summarizeOriginalMessage({ ...message, parsed: strange, locations: [readIn(false)] })).toMatchObject({
    name: 'Unknown sender',
    subject: 'No subject',
    date: message.created_date,
    dateKind: 'RETRIEVED',
    read: 'UNREAD',
    needsReview: true,
  })
  const recipients = [
    { role: 'TO', address: 'a@b.c' },
    { role: 'BCC', address: 'hidden@b.c' },
  ] as const
  const sent = { recipients: [...recipients], subject: 'Hi', attachments: [], created_date: message.created_date }
  expect(summarizeOutgoingMessage(sent)).toMatchObject({ name: 'a@b.c', read: null })
})

test('mails of one conversation are known by the first id that can be one', () => {
  const keyOf = (references: string[], messageId?: string) => messageThreadKey({ references, messageId })
  expect(keyOf(['<a"b@c>', 'no id', '<first@example.com>', '<second@example.com>'])).toBe('thread:<first@example.com>')
  expect(keyOf([], '<own@example.com>')).toBe('thread:<own@example.com>')
  expect(keyOf(['<two@at@example.com>'])).toBe('')
})

test('the mail server is asked for up to 50 copies of one mailbox, each once', () => {
  const mail = (id: string, connectionId = 'box') => ({ id, connectionId })
  const copy = (id: string, observationRevision: number | null) => ({
    ...mail(id),
    location: { kind: 'OCCURRENCE', id: 'copy', observationRevision } as const,
  })
  const ask = (...mails: Parameters<typeof buildServerActionRequest>[1]) =>
    buildServerActionRequest('SERVER:ARCHIVE', mails, 'box')
  expect(ask(mail('a'), mail('a'), copy('b', 3), copy('c', 4))).toEqual({
    action: 'SERVER:ARCHIVE',
    items: [
      { sourceId: 'a', location: { kind: 'ORIGINAL', id: 'a', observationRevision: null } },
      { sourceId: 'c', location: { kind: 'OCCURRENCE', id: 'copy', observationRevision: 4 } },
    ],
  })
  expect(ask()).toBeNull()
  expect(ask(mail('a'), mail('b', 'other'))).toBeNull()
  expect(ask(copy('a', null))).toBeNull()
  expect(ask(...Array.from({ length: 51 }, (_, at) => mail(`m${at}`)))).toBeNull()
})

/** No part of a list is in sight here, but on paper all of it is drawn. */
const drawAll = () => act(() => void window.dispatchEvent(new Event('beforeprint')))
afterEach(() => act(() => void window.dispatchEvent(new Event('afterprint'))))

test('people choose mails, and lose the choice with another list', () => {
  const mails = ['one', 'two', 'three'].map(id => ({ id }))
  const onBulkAction = vi.fn<(id: string, chosen: object[]) => void>()
  const list = (scope: string, messages = mails) => (
    <MessageTable
      messages={messages}
      scope={scope}
      filters="Filters"
      summarize={({ id }) => ({ ...summarizeOriginalMessage(message), subject: id })}
      onOpen={() => {}}
      bulkActions={[{ id: 'STAR', label: 'Add star' }]}
      onBulkAction={onBulkAction}
    />
  )
  const { rerender } = render(list('inbox'))
  drawAll()
  const choose = (subject: string) => fireEvent.click(screen.getByRole('checkbox', { name: `Select: ${subject}` }))
  choose('three')
  choose('one')
  expect(screen.getByText('2 selected')).toBeTruthy()
  rerender(list('inbox', mails.slice(1))) // one has left
  expect(screen.getByText('1 selected')).toBeTruthy()
  const tools = within(screen.getByRole('toolbar', { name: 'Message actions' }))
  fireEvent.click(tools.getByRole('checkbox', { name: 'Select messages' }))
  expect(screen.getByText('2 selected')).toBeTruthy()
  fireEvent.keyDown(tools.getByRole('button', { name: 'Actions' }), { key: 'Enter' })
  fireEvent.click(screen.getByRole('menuitem', { name: 'Add star' }))
  expect(onBulkAction).toHaveBeenCalledWith('STAR', mails.slice(1))
  rerender(list('archive'))
  expect(screen.getByText('Filters')).toBeTruthy()
})

test('the arrows go from mail to mail, and stay at the ends', () => {
  const mails = ['one', 'two', 'three'].map(id => ({ id }))
  render(
    <MessageTable
      messages={mails}
      scope=""
      summarize={({ id }) => ({ ...summarizeOriginalMessage(message), subject: id, snippet: '' })}
      onOpen={() => {}}
    />,
  )
  drawAll()
  const press = (key: string) => {
    fireEvent.keyDown(document.activeElement!, { key })
    return document.activeElement!.textContent!.trim()
  }
  screen.getByRole('button', { name: 'one' }).focus()
  expect(['ArrowUp', 'ArrowDown', 'End', 'ArrowDown', 'Home'].map(press)).toEqual([
    'one',
    'two',
    'three',
    'three',
    'one',
  ])
})

test('a mail that covered the list gives the focus back to its row', () => {
  const list = (currentId?: string) => (
    <MessageTable
      messages={['one', 'two'].map(id => ({ id }))}
      scope=""
      currentId={currentId}
      summarize={({ id }) => ({ ...summarizeOriginalMessage(message), subject: id, snippet: '' })}
      onOpen={() => {}}
    />
  )
  const { rerender } = render(list('two'))
  drawAll()
  expect(document.activeElement).toBe(document.body)
  rerender(list())
  expect(document.activeElement!.textContent!.trim()).toBe('two')
})
