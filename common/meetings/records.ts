import type { CalendarProvider } from '#common/calendar/events/records.ts'
import type {} from '#common/core/records.ts'

/** LATER: at a time that was agreed on. The others begin when somebody comes. */
export type MeetingMode = 'INSTANT' | 'LINK' | 'LATER'

export interface MeetingSettings {
  /** Who was not invited gets in only while the organizer is there. */
  waiting_room?: boolean
  guests_can_invite?: boolean
  mute_on_entry?: boolean
  chat_enabled?: boolean
  auto_notes?: boolean
  auto_notes_opt_in?: boolean
}

export type InvitationAnswer = 'ACCEPTED' | 'DECLINED'

declare module '#common/core/records.ts' {
  interface Records {
    Meeting: {
      title: string
      agenda?: string
      start_date?: string | null
      start_time?: string | null
      timezone?: string | null
      start_at?: string | null
      end_at?: string | null
      duration_minutes?: number | null
      reminder_minutes?: number | null
      reminder_offsets_minutes?: number[]
      reminder_channels?: { inApp?: boolean; email?: boolean; sms?: boolean }
      organizer_email: string
      organizer_name?: string
      /** abc-defg-hij: whoever knows it may join. */
      meeting_code?: string
      meeting_url?: string
      public_guest_token?: string
      guest_url?: string
      external_url?: string
      create_mode: MeetingMode
      meeting_type?: MeetingMode
      status: 'LIVE' | 'OPEN' | 'SCHEDULED'
      settings?: MeetingSettings
      series_id?: string | null
      series_master_id?: string | null
      series_occurrence_index?: number | null
      series_occurrence_count?: number | null
      series_end_at?: string | null
      recurrence?: Record<string, unknown> | null
      scrum_sprint_id?: string | null
      scrum_event_id?: string | null
      /** Into which of their outside calendars its organizer wants it copied, if they have said so. */
      calendar_provider_targets?: CalendarProvider[] | null
      /** Where it was planned. It belongs to its people, in whichever workspace they are, so `workspace_id` is empty. */
      source_workspace_id?: string | null
      /** Ended for everybody. It opens again when its organizer joins. */
      closed_at?: string | null
      /** While it is deleted, and until all that belongs to it is back. */
      deleted_at?: string | null
      /** Who may read it: its organizer, all who are invited, and who came by its link. */
      member_emails: string[]
      /** Who of them is invited and has not accepted: these do not see by which code people come in. */
      waiting_emails?: string[]
      /**
       * Who was taken off it: the link lets them in no more, until somebody invites them again or calls them in. Those of a room without a
       * date may also have come back to its workspace.
       */
      former_emails?: string[]
    }

    /** How its organizer reaches somebody who came by the link and has no account. Nothing shows that the address is theirs. */
    MeetingGuest: {
      meeting_id: string
      name: string
      address: string
    }

    /** Somebody invited to a meeting, or to all of a series: `meeting_id` is what `meetingSeriesKey` says. */
    MeetingParticipant: {
      meeting_id: string
      user_email: string
      display_name: string
      role: 'ORGANIZER' | 'GUEST'
      status: InvitationAnswer | 'INVITED'
      responded_at?: string | null
      invited_by?: string
    }
  }
}
