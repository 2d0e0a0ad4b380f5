import { render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { MeetArtifactRow } from '#client/meetings/transcripts/MeetArtifactRow.tsx'
import type { RecordOf } from '#common/core/records.ts'

const calls = vi.hoisted(
  () =>
    new Map([
      ['now', 'ACTIVE'],
      ['before', 'ENDED'],
    ]),
)
vi.mock('#client/core/data/useRecord.ts', () => ({
  useRecord: (_: string, id: string) => ({ known: { status: calls.get(id) } }),
}))

test.each([
  ['now', 'Being recorded'],
  ['before', 'Being saved'],
])('a film of which not all has arrived, of a call that was %s, is %s', (call_id, state) => {
  const recording = { status: 'RECORDING', call_id, created_date: '2030-01-02T10:00:00Z' } as RecordOf<'CallRecording'>
  render(<MeetArtifactRow recording={recording} isShown={false} onChoose={() => {}} onOpen={() => {}} />)
  expect(screen.getByRole('listitem').textContent).toContain(state)
})
