import type { Subject } from '#common/inbox/records.ts'
import type { PushMessage } from '#common/notifications/push.ts'

/** By what somebody has read what they are told: its entry in their inbox, or how far they are in its conversation or thread. */
export interface Sight {
  item?: string
  channel?: string
  thread?: string
  number?: number
}

declare module '#common/core/records.ts' {
  interface Records {
    /** A message for the desktop application of Windows, which no push service reaches. It goes when that has shown it. */
    DesktopNotification: { device_id: string; told: PushMessage }
    /** A notification that goes out with the person's next mail. */
    WaitingMail: {
      title: string
      message: string
      url: string
      item_id?: string | null
      sight?: Sight
      workspace?: string
      session?: string
      subject?: Subject
      /** Somebody has given the mail its subject. It goes out by itself, unless the person has chosen fewer mails. */
      has_subject?: boolean
      /** In the language that its reader had then. */
      letter?: { sender: string; subject: string; button: string }
    }
  }
}
