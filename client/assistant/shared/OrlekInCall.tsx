import { useState, useSyncExternalStore } from 'react'
import { OrlekMark } from '#client/assistant/shared/OrlekMark.tsx'
import { useText } from '#client/assistant/voice/copy.ts'
import { sendOrlekAway, sendOrlekAwayByLink } from '#client/assistant/voice/data.ts'
import { useMeetingRepresentative } from '#client/assistant/voice/useMeetingRepresentative.ts'
import type { CurrentCall } from '#client/calls/shared/currentCall.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaClose } from '#client/ui/icons/RiridaClose.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { ORLEK_ASSISTANT_PARTICIPANT_EMAIL } from '#common/calls/guests.ts'

interface OrlekInCallProps {
  call: CurrentCall
  callId: string
  room: NonNullable<CurrentCall['room']>
}

/** Says to everybody in a meeting that the assistant listens. Anybody can send it away. */
export default function OrlekInCall({ call, callId, room }: OrlekInCallProps) {
  const t = useText()
  const { user } = useAuth()
  const [isBusy, setIsBusy] = useState(false)
  const { peers } = useSyncExternalStore(room.subscribe, room.getSnapshot)
  const isHeard = peers.some(
    ({ email, connection }) => email === ORLEK_ASSISTANT_PARTICIPANT_EMAIL && connection === 'connected',
  )
  const { email, callToken = '' } = call
  // Whoever came by a link alone has no account with which to lend it their browser.
  const hasAccount = !!email && user?.email === email
  useMeetingRepresentative({ isWanted: hasAccount, callId, isHeard })

  async function sendAway() {
    setIsBusy(true)
    const send = () => (hasAccount ? sendOrlekAway({ call_id: callId }) : sendOrlekAwayByLink({ callToken }))
    await attempt(send, { failed: t('Orlek is still there') })
    setIsBusy(false)
  }
  return (
    <output className="flex items-center gap-xs">
      <OrlekMark className="size-5" />
      {/* On a phone there is only room for the mark. Its own picture among the others says the rest. */}
      <span className="max-md:sr-only">{isHeard ? t('Orlek is listening') : t('Orlek is joining…')}</span>
      <RiridaIconButton label={t('Send Orlek away')} disabled={isBusy} onClick={() => void sendAway()}>
        <RiridaClose size={16} />
      </RiridaIconButton>
    </output>
  )
}
