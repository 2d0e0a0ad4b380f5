import { useEffect, useState } from 'react'
import { callSuggestMeetingTurns } from '#client/meetings/transcripts/data.ts'
import type { TranscriptSegment } from '#common/transcripts/transcriptTurnsFromRows.ts'

const PAUSE_MS = 500

/** Has the assistant look through what nobody has looked through yet, for tasks and for notes that people have asked it for. */
export function useTurnSuggestions(segments: readonly TranscriptSegment[], isOffered: boolean) {
  const next = segments.find(({ metadata }) => !metadata?.suggested_tasks || metadata.orlek_note === undefined)
  const { id, call_id: callId } = (isOffered && next) || {}
  const [problem, setProblem] = useState<{ id: string; error: unknown }>()
  const [attempts, setAttempts] = useState(0)
  useEffect(() => {
    if (!id || !callId) return
    let isOver = false
    const timer = setTimeout(() => {
      callSuggestMeetingTurns({ callId, __timeoutMs: 125_000 }).then(
        () => isOver || setProblem(undefined),
        (error: unknown) => isOver || setProblem({ id, error }),
      )
    }, PAUSE_MS)
    return () => {
      isOver = true
      clearTimeout(timer)
    }
  }, [id, callId, attempts])
  return {
    isPending: !!id,
    error: problem?.id === id ? problem?.error : undefined,
    retry: () => setAttempts(attempts + 1),
  }
}
