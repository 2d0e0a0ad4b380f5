import { useState, useSyncExternalStore } from 'react'
import { OrlekMark } from '#client/assistant/shared/OrlekMark.tsx'
import { useIsOrlekOffered } from '#client/assistant/shared/useIsOrlekOffered.ts'
import { useText } from '#client/assistant/voice/copy.ts'
import { askOrlekIn, sendOrlekAway, sendOrlekAwayByLink } from '#client/assistant/voice/data.ts'
import { useMeetingRepresentative } from '#client/assistant/voice/useMeetingRepresentative.ts'
import type { CurrentCall } from '#client/calls/shared/currentCall.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaClose } from '#client/ui/icons/RiridaClose.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { ORLEK_ASSISTANT_PARTICIPANT_EMAIL } from '#common/calls/guests.ts'

interface OrlekInCallProps {
  call: CurrentCall
  view: NonNullable<CurrentCall['view']>
  room: NonNullable<CurrentCall['room']>
}

/** Whether the assistant is in a meeting, for all to see. Anybody can send it away. */
export default function OrlekInCall({ call, view, room }: OrlekInCallProps) {
  const t = useText()
  const { user } = useAuth()
  const isOffered = useIsOrlekOffered()
  const [isBusy, setIsBusy] = useState(false)
  const { email, callToken = '' } = call
  const { peers } = useSyncExternalStore(room.subscribe, room.getSnapshot)
  const isOrlek = (email: string) => email === ORLEK_ASSISTANT_PARTICIPANT_EMAIL
  const isThere = view.participants.some(
    ({ user_email, invite_status }) => isOrlek(user_email) && invite_status === 'JOINED',
  )
  const isHeard = peers.some(({ email, connection }) => isOrlek(email) && connection === 'connected')
  // Whoever came by a link alone has no account with which to lend it their browser.
  const hasAccount = !!email && user?.email === email
  const call_id = view.call.id
  useMeetingRepresentative({ isWanted: isThere && hasAccount, callId: call_id, isHeard })

  async function change(work: () => Promise<unknown>, failed: string) {
    setIsBusy(true)
    await attempt(work, { failed })
    setIsBusy(false)
  }
  if (!isThere)
    return (
      isOffered &&
      hasAccount && (
        <RiridaIconButton
          label={t('Ask Orlek to join')}
          disabled={isBusy}
          onClick={() => void change(() => askOrlekIn({ call_id }), t('Orlek could not join this meeting'))}
        >
          <OrlekMark className="size-5" />
        </RiridaIconButton>
      )
    )
  const sendAway = () => (hasAccount ? sendOrlekAway({ call_id }) : sendOrlekAwayByLink({ callToken: callToken }))
  return (
    <output className="flex items-center gap-xs">
      <OrlekMark className="size-5" />
      {/* On a phone there is only room for the mark. Its own picture among the others says the rest. */}
      <span className="max-md:sr-only">{isHeard ? t('Orlek is listening') : t('Orlek is joining…')}</span>
      <RiridaIconButton
        label={t('Send Orlek away')}
        disabled={isBusy}
        onClick={() => void change(sendAway, t('Orlek is still there'))}
      >
        <RiridaClose size={16} />
      </RiridaIconButton>
    </output>
  )
}
