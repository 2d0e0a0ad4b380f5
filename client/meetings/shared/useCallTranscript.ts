import { useMemo } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/meetings/transcripts/copy.ts'
import type { RecordOf } from '#common/core/records.ts'
import type {} from '#common/transcripts/records.ts'
import { transcriptTurnsFromRows } from '#common/transcripts/transcriptTurnsFromRows.ts'

/** What was said in a call, while it runs and afterwards. */
export function useCallTranscript({ id, workspace_id }: Pick<RecordOf<'CallSession'>, 'id' | 'workspace_id'>) {
  const t = useText()
  const { language } = useLanguage()
  const options = { workspaceId: workspace_id ?? undefined, isWhole: true }
  const search = { query: { call_id: id }, sort: 'created_date', limit: 200 } as const
  const { records: rows, isLoading, error, reload } = useRecords('CallTranscript', search, options)
  const { records: participants } = useRecords('CallParticipant', search, options)
  const unknown = t('Unidentified speaker')
  const segments = useMemo(
    () => transcriptTurnsFromRows(rows, participants, unknown, language),
    [rows, participants, unknown, language],
  )
  return { segments, isLoading, error, reload }
}
