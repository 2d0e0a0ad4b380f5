import type { ReactNode } from 'react'
import type { RecordOf } from '#common/core/records.ts'

interface InboxSubject {
  item: RecordOf<'InboxItem'>
  /** What it says, for where nothing else can show. */
  words: ReactNode
  close: () => void
}

declare module '#client/ui/frame/Slot.tsx' {
  interface Slots {
    // What a notification tells of, beside the inbox or as a page, with enough to answer it there.
    InboxApproval: InboxSubject
    InboxTask: InboxSubject
    InboxForm: InboxSubject
    InboxLeave: InboxSubject
    InboxConversation: InboxSubject
    InboxAccessRequest: InboxSubject
    InboxRemoteRequest: InboxSubject
    InboxCall: InboxSubject
    InboxMeeting: InboxSubject
    InboxInvitation: InboxSubject
    InboxQuotation: InboxSubject
  }
}
