import '#client/calls/shared/CallButtons.css'
import { useText } from '#client/calls/copy.ts'
import { type CallStart, startCall, startChannelCall } from '#client/calls/shared/startCall.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { RiridaCamera } from '#client/ui/icons/RiridaCamera.ts'
import { RiridaHeadphones } from '#client/ui/icons/RiridaHeadphones.ts'
import { RiridaPhone } from '#client/ui/icons/RiridaPhone.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'

/** Calls somebody, by voice or with a picture. */
export function CallButtons(place: Omit<CallStart, 'isVideo'>) {
  const t = useText()
  return (
    <>
      <RiridaIconButton label={t('Voice call')} onClick={() => void startCall({ ...place, isVideo: false })}>
        <RiridaPhone size={18} />
      </RiridaIconButton>
      <RiridaIconButton label={t('Video call')} onClick={() => void startCall({ ...place, isVideo: true })}>
        <RiridaCamera size={18} />
      </RiridaIconButton>
    </>
  )
}

interface ChannelCallProps {
  channelId: string
  workspaceId: string | null
  label: string
}

/** The call of a channel, which anybody there can begin or join. */
export function ChannelCall({ channelId, workspaceId, label }: ChannelCallProps) {
  const t = useText()
  const query = { scope_id: channelId, status: 'ACTIVE' as const }
  const { records } = useRecords('CallSession', { query, limit: 1 }, { workspaceId: workspaceId ?? undefined })
  const isLive = records.length > 0
  return (
    <RiridaIconButton
      className="call-live-button"
      data-live={isLive}
      label={isLive ? t('Join the call that runs here') : t('Start a call here')}
      onClick={() => void startChannelCall(channelId, label)}
    >
      <RiridaHeadphones size={18} />
    </RiridaIconButton>
  )
}
