import { type PointerEvent, useRef } from 'react'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { RiridaVoice } from '#client/ui/icons/RiridaVoice.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'

interface VoiceNoteRecordButtonProps {
  /** Where the recording is to go: the key of the composer's draft. */
  scope: string
  label: string
  /** While somebody records, the finger that holds the button still leads the recording. */
  isHidden: boolean
}

const load = () => import('#client/voice/startRecording.ts')

/** Begins a voice note: with a click, or for as long as a finger holds it. */
export function VoiceNoteRecordButton({ scope, label, isHidden }: VoiceNoteRecordButtonProps) {
  const isPressed = useRef(false)

  async function start(hold?: PointerEvent<HTMLElement>) {
    const press = hold && { button: hold.currentTarget, pointerId: hold.pointerId, x: hold.clientX, y: hold.clientY }
    try {
      const { startRecording } = await load()
      await startRecording(scope, press)
    } catch (error) {
      toast({ variant: 'destructive', title: localizeUiError(error) })
    }
  }
  return (
    <RiridaIconButton
      label={label}
      className="composer-record touch-none" // or the finger that holds it would scroll the page
      aria-hidden={isHidden || undefined}
      tabIndex={isHidden ? -1 : undefined}
      onPointerEnter={() => void load().catch(() => {})}
      onFocus={() => void load().catch(() => {})}
      onPointerDown={event => {
        event.preventDefault() // the keyboard of a phone stays open
        isPressed.current = event.pointerType !== 'mouse' || window.matchMedia('(pointer: coarse)').matches
        if (!isPressed.current || !event.isPrimary) return
        event.currentTarget.setPointerCapture(event.pointerId)
        void start(event)
      }}
      onContextMenu={event => event.preventDefault()} // some phones open a menu under a finger that stays
      onClick={event => {
        if (!isPressed.current || !event.detail) void start()
        isPressed.current = false
      }}
    >
      <RiridaVoice size={18} />
    </RiridaIconButton>
  )
}
