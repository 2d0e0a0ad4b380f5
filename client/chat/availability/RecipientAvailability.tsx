import { Suspense, useSyncExternalStore } from 'react'
import type { FocusNoticeProps } from '#client/chat/availability/FocusNotices.tsx'
import { useComposerText } from '#client/chat/composer/composerText.ts'
import { conversationScope } from '#client/chat/conversationScope.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import type { Absence } from '#common/attendance/leave/functions.ts'

const FocusNotices = lazyPage(() => import('#client/chat/availability/FocusNotices.tsx'), 'FocusNotices')
const LeaveNotice = lazyPage(() => import('#client/chat/availability/LeaveNotice.tsx'), 'LeaveNotice')
const LateHours = lazyPage(() => import('#client/chat/availability/LateHours.tsx'), 'LateHours')

const isPersonMentioned = /\(mention:people:/

interface RecipientAvailabilityProps extends Omit<FocusNoticeProps, 'text' | 'lastText'> {
  /** The other person of a direct conversation wants quiet. */
  isFocused: boolean
  /** The other person is on leave. */
  leave?: Absence
}

/** Says before somebody writes that whom they mean wants quiet now. Where nobody is meant, nothing loads for it. */
export function RecipientAvailability({ isFocused, leave, ...props }: RecipientAvailabilityProps) {
  const { channel, parentMessageId, view } = props
  const text = useComposerText(conversationScope(channel.id, parentMessageId))
  const email = useAuth().user?.email
  const lastText = useSyncExternalStore(
    view.subscribe,
    () => view.getSnapshot().messages.findLast(({ sender_id }) => sender_id === email)?.body_rich ?? '',
  )
  const isMeant = channel.type === 'DM' ? isFocused : isPersonMentioned.test(text + lastText)
  const { otherParticipant: other, saved_messages, request_state } = channel
  if (other && !isFocused && !parentMessageId && !saved_messages && request_state !== 'pending')
    return <Suspense>{leave ? <LeaveNotice person={other} leave={leave} /> : <LateHours person={other} />}</Suspense>
  return (
    isMeant && (
      <Suspense>
        <FocusNotices {...props} text={text} lastText={lastText} />
      </Suspense>
    )
  )
}
