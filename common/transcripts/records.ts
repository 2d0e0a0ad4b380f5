import type {} from '#common/core/records.ts'

/** A task that somebody might make of what was said. */
export interface TurnTaskSuggestion {
  title: string
  ownerEmail?: string | null
  dueDate?: string | null
  /** The task that was made of it. */
  taskId?: string | null
  /** What it rests on, of the assistant's reports. */
  evidenceSegmentIds?: string[]
}

/** What somebody has asked the assistant to write down. */
export interface OrlekNoteRequest {
  status: 'awaiting' | 'saved'
  excerpts?: { turnId: string; quote: string }[]
  formalText?: string
}

declare module '#common/core/records.ts' {
  interface Records {
    /** Something that was said in a call. Whoever may read the call may read it, also while it runs. */
    CallTranscript: {
      call_id: string
      text: string
      status: 'READY' | 'PROCESSING' | 'FAILED'
      /** OPENAI_STT: written down from a recording. LIVE: while it was said. */
      source: 'LIVE' | 'OPENAI_STT'
      recording_id?: string | null
      speaker_email?: string | null
      /** Said after somebody was taken off the meeting: it belongs to these alone. */
      member_emails?: string[] | null
      /** Since the beginning of the call, or of the recording. */
      start_seconds?: number | null
      end_seconds?: number | null
      language?: string | null
      metadata?: {
        /** When it was said. */
        captured_at?: string
        speaker_name?: string
        speaker_label?: string
        recording_segment_id?: string
        recording_segment_index?: number
        /** Absent until somebody has looked through it. */
        suggested_tasks?: TurnTaskSuggestion[]
        orlek_note?: OrlekNoteRequest | null
      }
    }
  }
}
