import type { MeetingPlan } from '#common/meetings/functions.ts'

/** What nobody is asked for who plans a meeting in passing. */
export const usualMeeting = {
  reminder_offsets_minutes: [10],
  reminder_channels: { inApp: true, email: true, sms: true },
  external_url: '',
  settings: {},
} satisfies Partial<MeetingPlan>
