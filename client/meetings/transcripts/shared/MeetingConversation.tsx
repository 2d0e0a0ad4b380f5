import { useState } from 'react'
import { useIsOrlekOffered } from '#client/core/access/useIsOrlekOffered.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useText } from '#client/meetings/transcripts/copy.ts'
import { MeetingTranscriptPanel } from '#client/meetings/transcripts/shared/MeetingTranscriptPanel.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import type { RecordOf } from '#common/core/records.ts'
import type { TurnTaskSuggestion } from '#common/transcripts/records.ts'

interface MeetingConversationProps {
  /** The latest first. */
  calls: readonly RecordOf<'CallSession'>[]
  /** What a report of one of them wants done. */
  report?: { callId: string; actions: readonly TurnTaskSuggestion[] }
}

/** What was said in a meeting, each time that people met. */
export function MeetingConversation({ calls, report }: MeetingConversationProps) {
  const t = useText()
  const { formatDate } = useDates()
  const [chosen, setChosen] = useState('')
  const call = calls.find(({ id }) => id === chosen) ?? calls[0]
  const hasNotes = useIsOrlekOffered()
  if (!call) return null
  const choice = calls.length > 1 && (
    <ChoiceField
      label={t('Meeting session')}
      value={call.id}
      onChange={setChosen}
      options={calls.map(({ id, created_date }) => [
        id,
        formatDate(created_date, { dateStyle: 'medium', timeStyle: 'short' }),
      ])}
    />
  )
  return (
    <MeetingTranscriptPanel
      key={call.id}
      call={call}
      tools={choice}
      hasNotes={hasNotes}
      reportActions={report?.callId === call.id ? report.actions : undefined}
    />
  )
}
