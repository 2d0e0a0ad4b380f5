import { RecorderDialog } from '#client/clips/recorder/RecorderDialog.tsx'
import { RecorderDock } from '#client/clips/recorder/RecorderDock.tsx'
import { useRecorderWish } from '#client/clips/shared/recordClip.ts'

/** Over every page: what somebody chooses before they record, and what is being recorded or waits to be saved. */
export default function ClipRecorder() {
  const wish = useRecorderWish()
  return (
    <>
      {wish?.isOpen && <RecorderDialog {...wish} />}
      <RecorderDock />
    </>
  )
}
