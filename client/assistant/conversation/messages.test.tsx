import { render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test } from 'vitest'
import { AssistantMessageBubble } from '#client/assistant/conversation/AssistantMessageBubble.tsx'
import {
  assistantMessageFromRun,
  majorityScriptDirection,
  mergeAssistantMessages,
} from '#client/assistant/conversation/messages.ts'

test.each([
  ['سلام Ben', 'rtl'],
  ['سلا Ben', 'ltr'],
  ['۱۲ 12', 'ltr'],
])('"%s" runs %s', (text, direction) => expect(majorityScriptDirection(text)).toBe(direction))

test('an answer takes the place of what was known of it, and never that of its question', () => {
  const known = [
    { id: 'r1', role: 'user', text: 'a?' },
    { id: 'r1:assistant', role: 'assistant', text: 'a' },
  ] as const
  const merged = mergeAssistantMessages(known, [
    assistantMessageFromRun({ run: { id: 'r1' }, result: { answer: 'b' } }),
    assistantMessageFromRun({ run: { id: 'r2' } }),
  ])
  expect(merged.map(({ id, text }) => [id, text])).toEqual([
    ['r1', 'a?'],
    ['r1:assistant', 'b'],
    ['r2', ''],
  ])
})

test('an answer shows each record once as a card, and all else among its sources', () => {
  const evidence = [
    { id: '1', type: 'Task', label: 'A', recordId: 'T1' },
    { id: '2', type: 'task', label: 'B', recordId: 'T1' },
    { id: '3', type: 'person', label: 'Nobody', recordId: ' ' },
    { id: '4', type: 'meeting', label: 'Weekly', recordId: 'M 1' },
    { id: '5', type: 'document', label: 'D1', excerpt: 'What it says' },
  ]
  render(
    <MemoryRouter>
      <AssistantMessageBubble message={{ id: 'x', role: 'assistant', text: 'See', evidence }} workspaceId="workspace" />
    </MemoryRouter>,
  )
  expect(screen.getAllByRole('link').map(link => link.getAttribute('href'))).toEqual([
    '/TaskPermalink?task_id=T1',
    '/Meet?meeting=M+1&details=1',
  ])
  expect(screen.getByText(/^Sources · 5$/).parentElement?.textContent).toContain('D1 What it says')
  expect(screen.queryByText('B')).toBeNull()
})
