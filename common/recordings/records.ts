declare module '#common/core/records.ts' {
  interface Records {
    /** What somebody records of a call. Whoever may read the call may read it. */
    CallRecording: {
      call_id: string
      /** RECORDING: it still arrives. SAVING: all of it is there, and is put into its place. */
      status: 'RECORDING' | 'SAVING' | 'SAVED' | 'EMPTY'
      /** Who records, by e-mail. */
      recorder: string
      /** It went on after somebody was taken off the meeting: it belongs to these alone. */
      member_emails?: string[] | null
      /** Another one, with which this one makes a whole: its recorder has left the call before it was over. */
      continues?: string
      /** When its film begins: people are told before, and a device needs a moment. */
      started_at?: string
      duration_ms?: number
      /** The whole, as soon as it is there. */
      file_url?: string | null
      file_name?: string
      size?: number
      /** How many bytes had arrived when it was ended. Its file may have others: it was made anew, so that people can jump. */
      received?: number
      /** How far it is written down what was said in it, if somebody has asked for that. */
      transcription?: 'PROCESSING' | 'READY' | 'FAILED'
    }
  }
}
export {}
