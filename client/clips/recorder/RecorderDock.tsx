import '#client/clips/recorder/recorder.css'
import { useEffect, useRef, useSyncExternalStore } from 'react'
import { clipRecordings } from '#client/clips/recorder/clipRecordings.tsx'
import { useText } from '#client/clips/recorder/copy.ts'
import { recorder } from '#client/clips/recorder/recorder.ts'
import { RunningRecording } from '#client/clips/recorder/RunningRecording.tsx'
import { WaitingRecording } from '#client/clips/recorder/WaitingRecording.tsx'
import { RECORDING_DOCK_CORNER_KEY } from '#client/core/media/recordingDock.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { keepFromDialogs } from '#client/ui/kit/keepFromDialogs.ts'
import { useFloatingDock } from '#client/ui/viewport/useFloatingDock.ts'

/** In a corner of every page: the recording that goes on, and those that are not clips yet. */
export function RecorderDock() {
  const t = useText()
  const email = useAuth().user?.email
  const { run, phase } = useSyncExternalStore(recorder.subscribe, recorder.getSnapshot)
  const all = useSyncExternalStore(clipRecordings.pending.subscribe, clipRecordings.pending.getSnapshot)
  useEffect(() => {
    if (email) clipRecordings.showLeft(email).catch(() => {}) // the device does not give them out
  }, [email])
  const waiting = all.filter(({ id, isOver, owner }) => isOver && owner === email && id !== run?.take)
  const isShown = !!run || waiting.length > 0
  const dock = useRef<HTMLElement>(null)
  const { handle } = useFloatingDock(dock, RECORDING_DOCK_CORNER_KEY, isShown, 'bottom-right')
  // People stop it while they have a task or a dialog open.
  useEffect(() => {
    if (!isShown) return
    const using = new AbortController()
    keepFromDialogs(target => target instanceof Node && !!dock.current?.contains(target), using.signal)
    // A dialog that was there before has hidden all that was to come beside it.
    dock.current?.dispatchEvent(new Event('radix-aria-hidden-exclude-mount', { bubbles: true, composed: true }))
    return () => using.abort()
  }, [isShown])
  if (!isShown) return null
  return (
    <aside ref={dock} className="clip-recorder" aria-label={t('Recordings')} {...handle} data-radix-aria-hidden-exclude>
      {run && <RunningRecording run={run} phase={phase} />}
      {waiting.map(recording => (
        <WaitingRecording key={recording.id} recording={recording} />
      ))}
    </aside>
  )
}
