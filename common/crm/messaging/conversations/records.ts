import type { RecordOf } from '#common/core/records.ts'
import type { OutcomeReview } from '#common/crm/messaging/campaigns/messages.ts'
import type { MessageTemplatePurpose } from '#common/crm/messaging/templates/records.ts'

/** Where a customer and the business write to each other. PORTAL is the customer's own page. */
export const CONVERSATION_CHANNELS = ['PORTAL', 'SMS', 'WEBSITE', 'WHATSAPP', 'TELEGRAM', 'BALE'] as const
export type ConversationChannel = (typeof CONVERSATION_CHANNELS)[number]

/** Those on which people may write whom nobody knows yet. */
export const CHAT_CHANNELS = ['WEBSITE', 'WHATSAPP', 'TELEGRAM', 'BALE'] as const satisfies ConversationChannel[]
export type ChatChannel = (typeof CHAT_CHANNELS)[number]

/**
 * How far a message has come. SUBMITTING and UNKNOWN may have reached whoever passes it on, so they are never sent again. ACCEPTED: it was
 * taken there. DELIVERED: it has arrived.
 */
export const MESSAGE_STATES = [
  'QUEUED',
  'SUBMITTING',
  'ACCEPTED',
  'DELIVERED',
  'UNDELIVERABLE',
  'REJECTED',
  'NOT_SUBMITTED',
  'UNKNOWN',
  'CANCELLED',
] as const
export type MessageState = (typeof MESSAGE_STATES)[number]

const outcomes: Partial<Record<MessageState, 'SENT' | 'LOST'>> = {
  ACCEPTED: 'SENT',
  DELIVERED: 'SENT',
  UNDELIVERABLE: 'LOST',
  REJECTED: 'LOST',
  NOT_SUBMITTED: 'LOST',
  UNKNOWN: 'LOST',
}
/** What has come of a message for whoever waits for it. Nothing while it is on its way, or if somebody has kept it back. */
export const outcomeOf = (state?: MessageState | null) => (state ? outcomes[state] : undefined)
/** Those that count as SENT, or as LOST. */
export const statesOf = (...wanted: ('SENT' | 'LOST')[]) =>
  MESSAGE_STATES.filter(state => wanted.some(outcome => outcome === outcomes[state]))

/**
 * Whether people can send it once more as it is. A text that has not left goes from another line instead, and what became of an uncertain one its
 * provider knows.
 */
export const canSendAgain = (
  channel: ConversationChannel,
  { authorship, state, is_repeated }: Pick<RecordOf<'CrmMessage'>, 'authorship' | 'state' | 'is_repeated'>,
) => authorship === 'STAFF' && !is_repeated && (channel === 'SMS' ? state === 'REJECTED' : outcomeOf(state) === 'LOST')

export const MOST_CHAT_LETTERS = 8000
/** Some ten parts: no provider takes more as one text. */
export const MOST_TEXT_LETTERS = 1600

const taken: Partial<Record<ConversationChannel, number>> = {
  SMS: MOST_TEXT_LETTERS,
  WHATSAPP: 4096,
  TELEGRAM: 4096,
  BALE: 4096,
}
/** So long an answer can be: services refuse longer ones. */
export const mostLettersOn = (channel: ConversationChannel) => taken[channel] ?? MOST_CHAT_LETTERS

/** A line of an account for texts. */
export interface SenderLine {
  channel_id: string
  line: string
}

export interface MessageFile {
  /** As the channel knows it. */
  id: string
  name: string
  type?: string
  size?: number
  /** Where we keep it, once somebody has opened it. */
  url?: string | null
}

declare module '#common/core/records.ts' {
  interface Records {
    /**
     * The people of a connection, in whose hands everything lies that comes in there until it belongs to a record. If the owner has left,
     * those who manage the workspace look after it.
     */
    CrmInbox: {
      channel_id: string
      /** What the connection is called, and where its tickets begin. */
      name?: string
      queue_id?: string | null
      owner_email: string
      team_id?: string | null
      is_left?: boolean
    }
    /** What one person outside and the business write to each other on one channel. It lies in its record, once it has one. */
    CrmConversation: {
      channel: ConversationChannel
      /** What people call it, or who writes there. Nothing is known of most visitors of a website. */
      label: string
      record_id?: string | null
      customer_id?: string | null
      /** The tickets with which it came here, each merged into the next, the last one into this. */
      merged_from?: string[] | null

      /** The closed ticket about which they had written last: this may be about that too. */
      former_ticket_id?: string | null

      /** The connection by which it came (a `CrmChannel`), and its people. */
      channel_id?: string | null
      inbox_id?: string | null
      /** Who writes there, as the channel knows them: a number, the id of a chat, a session. */
      contact?: string | null
      /** Their number, if the channel says it. */
      phone?: string | null
      /** The number of ours on the other side, where a connection has several. */
      line?: string | null

      /** When something was written last, what, and by whom. */
      last_at?: string | null
      last?: { body: string; authorship: 'STAFF' | 'CUSTOMER'; by?: string; not_before?: string } | null
      /** No answer to what they have written has left yet, since then. */
      is_waiting?: true | null
      waiting_since?: string | null
      /** What has become of the last answer, if it has not arrived or nobody knows. */
      lost_as?: MessageState | null
      /** Its connection shows nothing so old, nor who only wants no more texts. What belongs to a record stays there. */
      is_hidden?: true | null
      /** Who hears of it when they write, beside whoever has the record: who has answered last, or at first has the connection. */
      answerer_email?: string | null

      // Of one on the customer's own page.

      /** Who follows it there: a `PortalPrincipal`. Nobody else does, not even of the same customer. */
      principal_id?: string
      can_reply?: boolean
      /** They have begun it: then it goes on for some time after each message. */
      is_theirs?: boolean
      /** When they follow it no more. On a website: when the session of the visitor ends. */
      expires_at?: string
      revoked_at?: string | null
    }
    CrmMessage: {
      conversation_id: string
      authorship: 'STAFF' | 'CUSTOMER'
      body: string
      state: MessageState
      files?: MessageFile[]
      /** What the provider calls it, within its connection. */
      external_id?: string | null
      /** When it was written, if it came later. */
      written_at?: string | null
      /** Why it was not sent: a `MessageProblem`, or what its provider says. */
      problem?: string | null
      /** What a text is for, to which its reader has agreed. */
      purpose?: MessageTemplatePurpose
      /** It asks the customer for something: once it has left, their ticket waits for that. */
      asks_reply?: boolean
      /** A rule or a campaign has sent it by itself, which answers nobody. */
      is_automatic?: true
      /** It goes out at this time. */
      not_before?: string | null
      /** Its service was away or busy: it is tried again `at` this time, and given up after `until`. */
      next_try?: { at: string; until: string; pause_ms: number } | null
      /** When it has begun to leave. */
      left_at?: string | null
      /** Whoever has had it sent since, in whose name it leaves now. Its author may have left. */
      sender_email?: string
      /** Somebody has sent it again, as another message. */
      is_repeated?: true | null

      // Of a text.

      /** The line from which it leaves, or to which a customer has written, if that is not the one of its conversation. */
      from?: SenderLine | null
      /** From there it leaves if it has surely not left before. */
      backup?: SenderLine | null
      /** The provider has its words under this id, and gets only what stands in their gaps. */
      pattern?: { id: string; values: string[] } | null
      /** It is read aloud on the phone too, to whoever has agreed to calls. */
      is_spoken?: true | null
      /** When somebody last asked what has become of it. */
      checked_at?: string | null
      /** What people have found out of it, when nobody knew whether it had left. */
      reviews?: OutcomeReview[]
    }
    /** A customer has written about a lead, on whichever channel: what leads are worth counts that. */
    CrmReply: { record_id: string }
  }
}

declare module '#common/crm/records/timeline.ts' {
  interface CrmActivities {
    MESSAGE_RECEIVED: { channel: ConversationChannel; from: string; body: string }
    /** `state`: unless it has left as it should. `not_before`: it waits for this time. */
    MESSAGE_SENT: { channel: ConversationChannel; body: string; state?: MessageState; not_before?: string | null }
  }
}

/** Nobody reads there any more: the session of the visitor has ended. */
export const hasVisitorLeft = ({ channel, expires_at }: RecordOf<'CrmConversation'>) =>
  channel === 'WEBSITE' && !!expires_at && Date.parse(expires_at) <= Date.now()

/** What a customer follows on their own page. */
export type PortalShare = RecordOf<'CrmConversation'> &
  Required<Pick<RecordOf<'CrmConversation'>, 'principal_id' | 'can_reply' | 'expires_at'>> & { record_id: string }
export const isPortalShare = (conversation: RecordOf<'CrmConversation'>): conversation is PortalShare =>
  conversation.channel === 'PORTAL'
/** Whether they still do. */
export const isShareOpen = (conversation: RecordOf<'CrmConversation'>): conversation is PortalShare =>
  isPortalShare(conversation) && !conversation.revoked_at && Date.parse(conversation.expires_at) > Date.now()
