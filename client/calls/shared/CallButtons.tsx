import '#client/calls/shared/CallButtons.css'
import { useText } from '#client/calls/copy.ts'
import { useCurrentCall } from '#client/calls/shared/currentCall.ts'
import { type CallStart, joinCall, startCall, startChannelCall } from '#client/calls/shared/startCall.ts'
import { useLeavingQuestion } from '#client/calls/shared/useLeavingQuestion.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { RiridaCamera } from '#client/ui/icons/RiridaCamera.ts'
import { RiridaHeadphones } from '#client/ui/icons/RiridaHeadphones.ts'
import { RiridaPhone } from '#client/ui/icons/RiridaPhone.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'

/** What runs in a conversation right now. */
function useRunningCall(scope_id: string, workspaceId?: string) {
  const running = { query: { scope_id, status: 'ACTIVE' as const }, limit: 1 }
  return useRecords('CallSession', running, { workspaceId }).records[0]
}

/** Whether this tab is in the call of a conversation already. */
const useIsIn = (scopeId: string) => useCurrentCall()?.view?.call.scope_id === scopeId

/** Calls somebody, by voice or with a picture. Whoever has left their call while others go on comes back into it. */
export function CallButtons(place: Omit<CallStart, 'isVideo'>) {
  const t = useText()
  const { scopeId, label } = place
  const running = useRunningCall(scopeId)
  const isIn = useIsIn(scopeId)
  const mayLeave = useLeavingQuestion()
  const call = async (isVideo: boolean) => (await mayLeave(scopeId)) && startCall({ ...place, isVideo })
  const join = async (callId: string) => (await mayLeave(scopeId)) && joinCall(callId, { label, camera: false })
  if (running)
    return (
      <RiridaIconButton
        className="call-live-button"
        data-live
        label={isIn ? t('Back to the call') : t('Join the call that runs here')}
        onClick={() => void join(running.id)}
      >
        <RiridaPhone size={18} />
      </RiridaIconButton>
    )
  return (
    <>
      <RiridaIconButton label={t('Voice call')} onClick={() => void call(false)}>
        <RiridaPhone size={18} />
      </RiridaIconButton>
      <RiridaIconButton label={t('Video call')} onClick={() => void call(true)}>
        <RiridaCamera size={18} />
      </RiridaIconButton>
    </>
  )
}

interface ChannelCallProps {
  channelId: string
  workspaceId: string | null
  label: string
  /** People come to read and write there while they talk. */
  isRoom?: boolean
}

/** The call of a channel, which anybody there can begin or join. */
export function ChannelCall({ channelId, workspaceId, label, isRoom }: ChannelCallProps) {
  const t = useText()
  const isLive = !!useRunningCall(channelId, workspaceId ?? undefined)
  const isIn = useIsIn(channelId)
  const joining = isIn ? t('Back to the call') : t('Join the call that runs here')
  return (
    <RiridaIconButton
      className="call-live-button"
      data-live={isLive}
      label={isLive ? joining : t('Start a call here')}
      onClick={() => void startChannelCall(channelId, label, { isSmall: isRoom })}
    >
      <RiridaHeadphones size={18} />
    </RiridaIconButton>
  )
}
