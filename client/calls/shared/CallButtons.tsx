import { useText } from '#client/calls/copy.ts'
import { type CallStart, startCall } from '#client/calls/shared/startCall.ts'
import { RiridaCamera } from '#client/ui/icons/RiridaCamera.ts'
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
