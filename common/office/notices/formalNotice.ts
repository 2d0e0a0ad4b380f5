export const MAX_NOTICE_TITLE = 160
export const MAX_NOTICE_BODY = 12_000

interface NoticeHead {
  id: string
  title: string
  authorName: string
  sentAt: string
  audience: 'WORKSPACE' | 'PERSON'
}
export interface FormalNotice extends NoticeHead {
  body: string
}
interface SentNotice extends NoticeHead {
  acknowledged: number
  recipients: number
}

/** What somebody writes. The same `requestId` sends it only once. */
export interface UnsentNotice {
  requestId: string
  title: string
  body: string
  audience: 'WORKSPACE' | 'PERSON'
  /** An address, if it is for one person. */
  recipient: string
}

export interface FormalNoticeHistory {
  canPublish: boolean
  canTargetPerson: boolean
  /** The newest first. */
  items: SentNotice[]
}
