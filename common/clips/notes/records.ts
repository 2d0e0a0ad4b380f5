declare module '#common/core/records.ts' {
  interface Records {
    /** What is said in a clip, one for each. A line can begin with its time: "[1:05] Then we press Save." */
    ScreenClipTranscript: {
      clip_id: string
      text: string
      language: string
      /** Somebody has written or corrected it, or a model has listened. */
      source: 'EDITOR' | 'OPENAI_STT'
      updated_by?: string | null
      status: 'READY' | 'PROCESSING' | 'FAILED'
    }
    ScreenClipChapter: { clip_id: string; title: string; start_seconds: number; order?: number }
    /** A note about a moment of a clip. */
    ScreenClipAnnotation: { clip_id: string; body: string; at_seconds: number }
    ScreenClipSummary: {
      clip_id: string
      summary: string
      /** The assistant, or sentences of the transcript. */
      source: 'ORLEK' | 'TRANSCRIPT_EXTRACTIVE'
      generated_by?: string | null
    }
  }
}
export {}
