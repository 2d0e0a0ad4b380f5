import { useEffect, useRef } from 'react'
import { refusalCode } from '#client/core/http/requestErrors.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { keepTurn } from '#client/meetings/shared/turnOutbox.ts'
import { createTurnCapture } from '#client/meetings/transcripts/capture/createTurnCapture.ts'
import { textIn } from '#client/meetings/transcripts/copy.ts'
import { callTranscriptReady, setNotetaker } from '#client/meetings/transcripts/data.ts'
import { toast } from '#client/ui/feedback/toast.ts'

interface NotetakerProps {
  callId: string
  /** The person at this device. */
  email: string
  /** Everybody in the call, by e-mail, with their microphones. */
  voices: readonly (readonly [email: string, track: MediaStreamTrack | null])[]
}

/** Writes down on this device what is said in a call, for as long as it is there. */
export default function Notetaker({ callId, email, voices }: NotetakerProps) {
  const capture = useRef<ReturnType<typeof createTurnCapture>>(null)
  useEffect(() => {
    let hasFailed = false
    function onError(error: unknown) {
      console.warn('Some of the call is not written down:', error)
      if (hasFailed) return // people know
      hasFailed = true
      // Then nobody is to think that it is written down.
      if (refusalCode(error) === 'NO_MODEL') setNotetaker({ callId, isOn: false }).catch(() => {})
      toast({
        variant: 'destructive',
        title: textIn()('Some of the call is not written down'),
        description: localizeUiError(error),
      })
    }
    let isUnable = false
    function onUnable(error: unknown) {
      console.warn('This browser can not write the call down:', error)
      if (!isUnable) setNotetaker({ callId, isOn: false, isUnable: true }).catch(onError)
      isUnable = true
    }
    const made = createTurnCapture({
      authorize: async speaker => (await callTranscriptReady({ callId, email: speaker })).grant,
      onTurn: turn => void keepTurn(turn, email).catch(onError),
      onError,
      onUnable,
    })
    capture.current = made
    return () => made.close()
  }, [callId, email])
  useEffect(() => capture.current?.sync(voices), [voices])
  return null
}
