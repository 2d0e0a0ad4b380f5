/** Where people talk: in a conversation, at a task, or in a meeting, to which people without an account come too. */
export type CallScope = 'CHAT_CHANNEL' | 'TASK' | 'MEETING'

/** Why a call has ended for all who were in it: its place was deleted, or somebody has closed that. */
export type CallEnd = 'DELETED' | 'CLOSED'

export type CallOutcome = 'COMPLETED' | 'DECLINED' | 'CANCELLED' | 'NO_ANSWER'

declare module '#common/core/records.ts' {
  interface Records {
    /** A call, while it rings or runs and afterwards. There is only one at a time in each place. */
    CallSession: {
      scope_type: CallScope
      scope_id: string
      scope_label?: string
      is_video: boolean
      /** ACTIVE: at least one of those who were called has answered, or nobody was. */
      status: 'RINGING' | 'ACTIVE' | 'ENDED'
      /** Who has begun it. */
      host_email: string
      /** Between people in no common place but their conversation: it belongs to them alone. */
      member_emails?: string[] | null
      /** Of a meeting off which somebody is who was in this call: it belongs to them and to the people of the meeting. */
      reader_emails?: string[] | null
      /** Of a call that went on without somebody who is off the meeting: to whom belongs what is said and recorded from then on. */
      listener_emails?: string[] | null
      /** What is recorded of it right now. */
      recording_id?: string | null
      /** When it begins, if people are told of it before. */
      recording_from?: string | null
      /** Who wants it written down, by e-mail: see `findNotetaker`. */
      notetaker?: string | null
      /** Whether people have written something there. */
      has_chat?: boolean
      answered_at?: string | null
      ended_at?: string | null
      call_outcome?: CallOutcome | null
      /** Missing where people have left it by themselves. */
      ended_because?: CallEnd | null
    }

    /** Somebody in a call, or asked into it. */
    CallParticipant: {
      call_id: string
      user_email: string
      user_name: string
      avatar_url?: string | null
      invite_status: 'INVITED' | 'JOINED' | 'DECLINED' | 'MISSED' | 'LEFT'
      /** What became of the ringing that nobody answered: `OFFLINE` where it rang on no page of theirs. */
      call_ring_result?: 'NO_ANSWER' | 'OFFLINE' | null
      invited_at?: string | null
      /** Who has called them in, by e-mail. */
      called_by?: string | null
      /** They wanted to be left in peace, and it did not ring. */
      is_focused?: boolean
      /** They talk in another call. */
      is_busy?: boolean
      /** These were their quiet hours. */
      is_quiet?: boolean
      /** When they came in for the first time. */
      joined_at?: string | null
      /** When a guest was there, each time: they read only what was written then. */
      stays?: { from: string; to?: string }[]
      /** They have left for another call. */
      has_moved?: boolean
      /** Their browser has failed to write the call down. */
      cannot_write?: boolean
      /** The connection by which they take part. */
      connection_id?: string | null
      /** Since when their browser is expected to connect: it gets its time anew whenever they load the page again, or are away. */
      awaited_since?: string | null
      /** Their connection is gone. They may only have reloaded the page, and are in the call for a while yet. */
      is_away?: boolean
    }

    /** What somebody writes to all who are in a call. */
    CallMessage: {
      call_id: string
      user_email: string
      text: string
      /** Written after somebody was taken off the meeting: it belongs to these alone. */
      member_emails?: string[] | null
    }

    /** It rings at somebody, on all their devices, until this is gone. Only they see it. */
    CallRing: {
      call_id: string
      scope_type: CallScope
      scope_label?: string
      is_video: boolean
      caller_email: string
      caller_name: string
      caller_avatar_url?: string | null
      /** They focus, and the caller says why it can not wait. */
      urgent_reason?: string | null
      ends_at: string
    }
  }
}
