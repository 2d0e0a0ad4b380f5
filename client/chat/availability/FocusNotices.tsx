import { FocusChatNotice } from '#client/chat/availability/FocusChatNotice.tsx'
import type { MessageWindow } from '#client/chat/conversation/createMessageWindow.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import type { Conversation } from '#common/chat/functions.ts'
import { userDisplayName } from '#common/core/text/displayName.ts'
import { parseMentions } from '#common/people/mentions.ts'

/** Who mentions more people has all of them in mind, and none in particular. */
const MOST_PEOPLE = 5

export interface FocusNoticeProps {
  channel: Conversation
  parentMessageId?: string
  view: MessageWindow
  /** What stands in the composer. */
  text: string
  /** What the person has last written here. */
  lastText: string
}

/** For everybody whom the person writes to or mentions, and who wants quiet now. */
export default function FocusNotices({ lastText, ...props }: FocusNoticeProps) {
  const email = useAuth().user?.email
  const { channel, text } = props
  const other = channel.type === 'DM' ? channel.otherParticipant : undefined
  const people = new Map<string, string>()
  if (other) people.set(other.email, userDisplayName(other, other.email))
  else
    for (const part of parseMentions(`${text}\n${lastText}`))
      if (part.type === 'mention' && part.mentionType === 'people' && part.mentionId !== email)
        people.set(part.mentionId, part.label)
  return [...people]
    .slice(0, MOST_PEOPLE)
    .map(([recipientEmail, name]) => (
      <FocusChatNotice key={recipientEmail} {...props} recipientEmail={recipientEmail} name={name} />
    ))
}
