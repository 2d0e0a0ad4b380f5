import type { EmailAbout } from '#common/email/compose/content.ts'
import type { EmailErrorCode } from '#common/email/errorCodes.ts'

/** Where a mail server is reached. The password is kept as a secret of the mailbox, and no answer holds it. */
export interface MailEndpoint {
  host: string
  port: number
  username: string
}

/** HOSTED: by this server itself. */
export const MAIL_PROVIDERS = ['GOOGLE_OAUTH', 'MICROSOFT_OAUTH', 'SERVER', 'HOSTED'] as const
export const SENDING_PURPOSES = ['CORRESPONDENCE', 'TRANSACTIONAL', 'SECURITY', 'MARKETING'] as const
export type SendingPurpose = (typeof SENDING_PURPOSES)[number]

export const SPECIAL_USES = ['INBOX', 'ARCHIVE', 'DRAFTS', 'JUNK', 'SENT', 'TRASH', 'ALL', 'FLAGGED'] as const
export type SpecialUse = (typeof SPECIAL_USES)[number]

export interface MailAddress {
  name: string
  address: string
}

export const REPORTED_ACTIONS = [
  'delivered',
  'failed',
  'delayed',
  'relayed',
  'expanded',
  'auto-reply',
  'unknown',
] as const
/** What a mail says of another one that was sent from here. Anybody can write such a report. */
export interface DeliveryReport {
  address: string
  action: (typeof REPORTED_ACTIONS)[number]
  status?: string
}

/** What a list shows of an attachment. Its bytes stand in the mail's file. */
export interface MailAttachmentSummary {
  filename: string
  contentType: string
  size: number
  /** Stands within the text, as a picture of a signature does. */
  inline: boolean
}

/** Where one copy of a mail was seen on the mail server. */
export interface MessageLocation {
  /** ORIGINAL: the copy that was retrieved, by the id of the mail itself. */
  kind: 'ORIGINAL' | 'OCCURRENCE'
  id: string
  /** Rises with each look at the copy that has found something else. */
  observationRevision: number
  folderId: string
  /** Of the folder, as it was called then. */
  path: string
  uidValidity: string
  uid: number
  seen: boolean
  flagged: boolean
  answered: boolean
}

/** How it goes with receiving, for a mailbox and for each of its folders. */
export const RECEIVE_STATES = ['DISABLED', 'READY', 'BUSY', 'BACKOFF', 'PAUSED'] as const
export type ReceiveState = (typeof RECEIVE_STATES)[number]
export interface ReceiveProgress {
  state: ReceiveState
  code?: EmailErrorCode | null
  lastCompletedAt?: string | null
  nextDueAt?: string | null
}
export interface FolderReceiveProgress extends ReceiveProgress {
  path: string
  /** How many old mails are still to come. */
  left?: number
  cursor?: FolderCursor | null
}

/** How far a folder is received: all from `low` up to what `next` will be, as the mail server counts. */
export interface FolderCursor {
  uidValidity: string
  next: number
  low: number
  /** By these it says whether anything has changed since. Not every server knows the second. */
  exists: number
  modseq?: string | null
}

export const MAIL_OPERATIONS = ['SET_SEEN', 'MOVE_SOURCE', 'COPY_SOURCE'] as const
/** What people do with a copy of a mail that was sent from here. */
export const SUBMITTED_ACTIONS = ['COPY_SUBMITTED', 'MOVE_SUBMITTED', 'SET_SUBMITTED_SEEN'] as const
export type SubmittedActionKind = (typeof SUBMITTED_ACTIONS)[number]
export const OPERATION_KINDS = [
  ...MAIL_OPERATIONS,
  'CREATE_FOLDER',
  'RENAME_FOLDER',
  'APPEND_SENT',
  ...SUBMITTED_ACTIONS,
] as const
/**
 * PENDING: noted, and perhaps sent. ACKNOWLEDGED: the new state was read back from the mail server. REFUSED: nothing has changed
 * there. UNKNOWN: nobody heard the answer, and the next look will tell.
 */
export const OPERATION_OUTCOMES = ['PENDING', 'ACKNOWLEDGED', 'REFUSED', 'UNKNOWN'] as const

/** A copy of a mail as the mail server knew it before something was done there. */
export interface OperatedCopy extends Pick<MessageLocation, 'folderId' | 'path' | 'uidValidity' | 'uid'> {
  sourceId: string
}

/** Where a copy of a mail that was sent from here lies on the mail server. */
export interface SubmittedLocation extends Pick<MessageLocation, 'id' | 'folderId' | 'path' | 'uidValidity' | 'uid'> {
  /** PRESENT: the very bytes that were sent have been seen there. */
  presence: 'PRESENT' | 'UNOBSERVED'
  seen?: boolean
  /** Of the connection by which it was seen. */
  connectionRevision: number
}

/** See `outgoingStatusLabel` for what people call them. */
export const OUTGOING_STATES = [
  'QUEUED',
  'SENDING',
  'ACCEPTED',
  'REJECTED',
  'NOT_SUBMITTED',
  'UNKNOWN',
  'BLOCKED',
  'CANCELLED',
  'PARTIAL',
] as const
export type OutgoingSubmissionState = (typeof OUTGOING_STATES)[number]

export interface OutgoingRecipient {
  role: 'TO' | 'CC' | 'BCC'
  address: string
  name?: string
  /** What the mail server has said about this one. */
  submission?: {
    state: OutgoingSubmissionState | 'NOT_OBSERVED'
    /** In its own words, if it has refused something. */
    answer?: string
  }
}

declare module '#common/core/records.ts' {
  interface Records {
    /**
     * A mailbox, by the connection to its mail server: "connection id" and "mailbox id" are the same. It is a closed place: only those
     * whom it names read what lies in it, not even the owner of the workspace does.
     */
    MailboxConnection: {
      name: string
      address: string
      kind: 'PERSONAL' | 'SHARED'
      provider: (typeof MAIL_PROVIDERS)[number]
      /** Of the connection as people configure it, which they send along to change it. Receiving does not count. */
      revision: number
      endpoints?: { smtp: MailEndpoint; imap: MailEndpoint } | null
      /** The folders that are received, and those that the last check has found. */
      selectedFolders?: string[]
      verifiedFolders?: string[]
      /** Since when old mail is received. */
      historySince?: string | null
      verifiedAt?: string | null
      disconnectedAt?: string | null
      /** Why its server for sending does not let us in, until it does or somebody has changed that. */
      sendingProblem?: EmailErrorCode | null
      senderVerifiedUntil?: string | null
      /** Of this end people have been told. */
      senderToldOf?: string | null
      allowedPurposes?: SendingPurpose[]
      /** Its people, by their accounts, and their teams. A personal one names its person alone. */
      allowedUserIds: string[]
      allowedTeamIds?: string[]
    }

    /** How it goes with receiving a mailbox. There is one for each, whose id is `receivingId`. */
    MailboxReceiving: ReceiveProgress & {
      connectionId: string
      enabled: boolean
      /** Rises when people change these settings. */
      revision: number
      folders: FolderReceiveProgress[]
      /** Attempts in a row that have failed. */
      failures?: number
    }

    /** A folder of the mail server, as it was seen last. */
    MailFolder: {
      connectionId: string
      path: string
      /** The last part of the path. */
      name: string
      delimiter?: string | null
      selectable: boolean
      specialUse?: SpecialUse | null
      flags?: string[]
      /** It is not there any more. */
      remotePathRetired?: boolean
      remoteReviewRequired?: boolean
      remoteOperationPending?: boolean
      /** By which revision of the connection it was seen, and how often the list of folders was by then. */
      connectionRevision: number
      observationRevision: number
      observedAt: string
    }

    /**
     * A mail. Its file never changes; its copies on the mail server do. `created_date` is when the mail server got it, by which lists are
     * sorted. Lists of mails read the projection "row".
     */
    RetrievedMessage: {
      connectionId: string
      /** The original message, as an .eml file. Missing if it was too large to receive. */
      file?: string | null
      size: number
      /** What lists show of it. All else is read from the file. */
      parsed: {
        from: MailAddress[]
        to: MailAddress[]
        cc: MailAddress[]
        replyTo: MailAddress[]
        subject: string
        /** How its text begins. */
        text: string
        date?: string | null
        attachments: MailAttachmentSummary[]
        references: string[]
        inReplyTo?: string | null
        messageId?: string | null
        /** What is strange about it. */
        review: string[]
        reports?: DeliveryReport[]
        /** From a mailing list or a machine, such as the answer of somebody who is away. */
        isAutomatic?: boolean
      }
      /** Why somebody should look at the original elsewhere: it was too large, or is broken. */
      reviewCode?: EmailErrorCode | null
      /** The same for all mails of a conversation within the mailbox. */
      threadId: string
      locations: MessageLocation[]
      /** Its folders, and those where it is unread, and each copy by its `copyKey`. They follow from the locations: see `placedAt`. */
      folderIds: string[]
      unreadIn: string[]
      copyKeys: string[]
      /** More of its text, for searching. The projection "row" leaves it out. */
      searchText?: string
      /** By which the same message is known in another folder. */
      identity: string
    }

    /** Something done to the mail server, which its people see in the history. It is noted before it is sent. */
    MailboxOperation: {
      connectionId: string
      kind: (typeof OPERATION_KINDS)[number]
      outcome: (typeof OPERATION_OUTCOMES)[number]
      /** The mails, if it is about some, and where they were. */
      copies?: OperatedCopy[]
      /** The folder that it is about, or to which it leads. */
      path?: string | null
      /** What that folder was called before. */
      formerPath?: string | null
      seen?: boolean | null
      /** The sent mail, if it is about a copy of one. */
      outgoingId?: string | null
      code?: EmailErrorCode | null
    }

    /** A message that somebody has asked to send. */
    OutgoingEmail: {
      connectionId: string
      contextKind: 'MAILBOX'
      formatVersion: 3
      state: OutgoingSubmissionState
      subject: string
      fromName?: string
      fromAddress: string
      /** Without those who get it unseen: see `OutgoingBlindCopies`. */
      recipients: OutgoingRecipient[]
      /** Those of them whom it has not reached, as mail servers have reported since. */
      returned?: string[]
      text?: string
      html?: string
      /** Each is a stored file, or one that came with a received mail. */
      attachments: {
        id: string
        filename: string
        size: number
        contentType?: string
        inline?: boolean
        /** The words show it under this id. */
        contentId?: string
        file_url?: string
        source?: { sourceId: string; index: number }
      }[]
      delivery: { mode: 'NOW' | 'SCHEDULED'; timeZone?: string | null }
      /** It is not sent before this instant. */
      notBefore: string
      messageId?: string | null
      /** The mails before it in its conversation, the one that it answers last. */
      references?: string[]
      /** The same as that of the received mails of its conversation. */
      threadId?: string
      /** How its text begins. */
      snippet?: string
      /** The record of a customer to which it belongs. */
      about?: EmailAbout | null
      /** A rule has sent it by itself, which answers nobody. */
      is_automatic?: true
      /** What it was written as. That draft is there again if somebody takes the mail back. */
      draftId?: string | null
      /** What was sent in its place: by a colleague, as its author may not send it any more, or by the author, if it may not have left. */
      takenOverBy?: string | null
      /** The exact message, as it is sent. */
      file?: string | null
      code?: EmailErrorCode | null
      /** Since when it could not be handed over. */
      waitingSince?: string | null
      /** Its copies on the mail server, and their folders. */
      copies?: SubmittedLocation[]
      copyFolderIds?: string[]
    }

    /**
     * Who gets a message without the others' knowledge. Only its author reads that, not even the others of the
     * mailbox, unless the author may not send it any more: see `listBlindCopies`.
     */
    OutgoingBlindCopies: { outgoingId: string; recipients: OutgoingRecipient[] }
  }
}
