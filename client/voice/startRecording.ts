import { createVoiceNoteRecorder, type VoiceNoteRecorder } from '#client/voice/createVoiceNoteRecorder.ts'
import { keepRecording, recordingIn } from '#client/voice/shared/recordings.ts'

/** Whoever holds the button for longer stops by letting it go. Others have only pressed it. */
const HOLD_MS = 450
const LOCK_PX = 68
const CANCEL_PX = 78
/** A gesture counts only along its own line. */
const SLANT = 0.75

/** What a finger means that has gone so far from where it began. Forwards is where the line of reading goes. */
export function gestureOf(forwards: number, down: number) {
  if (down <= -LOCK_PX && -down > SLANT * Math.abs(forwards)) return 'lock'
  if (forwards <= -CANCEL_PX && -forwards > SLANT * Math.abs(down)) return 'cancel'
}

interface Press {
  button: HTMLElement
  pointerId: number
  x: number
  y: number
}

/** Records in this place, unless somebody does so already. A finger on the button leads it: see `gestureOf`. */
export async function startRecording(scope: string, press?: Press) {
  if (recordingIn(scope)) return
  const recorder = createVoiceNoteRecorder(() => keepRecording(scope, undefined))
  keepRecording(scope, recorder)
  const started = recorder.start()
  if (press?.button.hasPointerCapture(press.pointerId)) followFinger(press, recorder, started)
  await started
}

function followFinger({ button, pointerId, x, y }: Press, recorder: VoiceNoteRecorder, started: Promise<unknown>) {
  const watching = new AbortController()
  const { signal } = watching
  recorder.hold()
  let readyAt = Infinity
  started.then(
    () => (readyAt = performance.now()),
    () => watching.abort(),
  )
  const isRightToLeft = document.documentElement.dir === 'rtl'
  const follow = (name: 'pointermove' | 'pointerup' | 'pointercancel', hear: (event: PointerEvent) => void) =>
    button.addEventListener(name, event => event.pointerId === pointerId && hear(event), { signal })
  follow('pointermove', event => {
    const right = event.clientX - x
    const gesture = gestureOf(isRightToLeft ? -right : right, event.clientY - y)
    if (!gesture) return
    watching.abort()
    recorder[gesture]()
  })
  follow('pointerup', () => {
    watching.abort()
    recorder.letGo()
    if (performance.now() - readyAt >= HOLD_MS) recorder.stop()
  })
  follow('pointercancel', () => {
    watching.abort()
    recorder.cancel()
  })
}
