import { type Ref, useEffect } from 'react'
import { useText } from '#client/crm/messaging/telephony/copy.ts'
import { PlayerControls } from '#client/files/shared/player/PlayerControls.tsx'
import { usePlayback } from '#client/files/shared/player/usePlayback.ts'

/** Plays a recording where it stands, at once: somebody has just asked for it. */
export function RecordingPlayer({ recording }: { recording: Blob }) {
  const t = useText()
  const playback = usePlayback()
  const { ref } = playback
  useEffect(() => {
    const address = URL.createObjectURL(recording)
    ref.current!.src = address
    return () => URL.revokeObjectURL(address)
  }, [recording, ref])
  return (
    <div className="w-full">
      {/* oxlint-disable-next-line jsx-a11y/media-has-caption -- nobody has written down what was said */}
      <audio ref={ref as Ref<HTMLAudioElement>} autoPlay />
      <PlayerControls playback={playback} progressLabel={t('Original call recording')} />
    </div>
  )
}
