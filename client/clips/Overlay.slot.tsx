import { useState } from 'react'
import { HAS_UNSAVED_CLIPS } from '#client/clips/recorder/deviceKeys.ts'
import { useRecorderWish } from '#client/clips/shared/recordClip.ts'
import { deviceStorage } from '#client/core/session/deviceStorage.ts'
import { createLateModule } from '#client/ui/icons/registry/createLateModule.ts'

const useRecorder = createLateModule(() => import('#client/clips/recorder/ClipRecorder.tsx'))

/** Most pages load nothing of the recorder until somebody records, or has left a recording on this device. */
export default function RecorderOverPages() {
  const wish = useRecorderWish()
  const [hasUnsaved] = useState(() => !!deviceStorage.get(HAS_UNSAVED_CLIPS))
  return wish || hasUnsaved ? <Recorder /> : null
}

function Recorder() {
  const ClipRecorder = useRecorder()?.default
  return ClipRecorder ? <ClipRecorder /> : null
}
