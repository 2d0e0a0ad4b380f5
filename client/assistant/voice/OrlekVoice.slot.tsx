/*
 * Adds talking to the assistant's conversation: a button to begin, and a box with the state, the
 * live words and any error. useOrlekVoice runs the voice itself and hands recognised words to ask,
 * which puts them into the open conversation. Effects tie it to its surroundings: a wish for voice
 * starts it, another session ends it, a confirmed proposal is passed on, and the microphone of a
 * running call is off meanwhile.
 */
import './OrlekVoice.css'
import { useEffect, useEffectEvent } from 'react'
import type { OrlekConversation } from '#client/assistant/shared/OrlekConversation.ts'
import { useText } from '#client/assistant/voice/copy.ts'
import { useOrlekVoice } from '#client/assistant/voice/useOrlekVoice.ts'
import { currentCall, useCurrentCall } from '#client/calls/shared/currentCall.ts'
import { useHasService } from '#client/core/access/useHasService.ts'
import { claimSound } from '#client/files/shared/player/claimSound.ts'
import { RiridaVoice } from '#client/ui/icons/RiridaVoice.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'

/** Whoever talks with the assistant during a call does not mean the others. Answers how that ends. */
function leaveCallUnheard() {
  const room = currentCall.get()?.room
  // With no call, or a microphone that is already off, nothing is answered, so the end of the talk
  // does not switch on a microphone that the person had muted.
  if (!room?.getSnapshot().media.micEnabled) return
  void room.setMicrophone(false)
  return () => void room.setMicrophone(true).catch(() => {}) // the call shows that it is off
}

/** Lets people talk with the assistant instead of writing. What they say and what it answers stands in the conversation. */
export default function OrlekVoice({ workspaceId, sessionId, wantsVoice, confirmed, ask }: OrlekConversation) {
  const t = useText()
  const canTalk = useHasService('models')
  const { state, error, liveTurn, start, stop, notifyProposalConfirmed } = useOrlekVoice(workspaceId)
  const begin = () => {
    claimSound(stop) // whoever answers a call then talks with people
    return start(async words => {
      const run = await ask(words, 'voice')
      // ask answers nothing when it fails, but this callback has to give a run, so the failure is
      // passed on as an error.
      if (!run) throw new Error('The screen says why.')
      return run
    })
  }
  // begin is new on each render. As an effect event it can be called below without being a
  // dependency, which would restart the conversation each time.
  const beginAtOnce = useEffectEvent(begin)
  useEffect(() => {
    if (wantsVoice) void beginAtOnce()
    // The cleanup also runs when this leaves the screen. stop has to stay the same function
    // between renders, or a running conversation would end.
    return stop // another conversation has another one
  }, [wantsVoice, sessionId, stop])
  useEffect(() => {
    if (confirmed) notifyProposalConfirmed(confirmed)
  }, [confirmed, notifyProposalConfirmed])

  // Connecting counts as open, so the call's microphone goes off before the assistant listens.
  // After a failure the state can be idle with an error: the box then stays, with Close.
  const isOpen = state !== 'idle'
  useEffect(() => (isOpen ? leaveCallUnheard() : undefined), [isOpen])
  const isInCall = !!useCurrentCall()

  const what = {
    idle: '',
    connecting: t('Connecting…'),
    listening: isInCall ? t('Say what you need. The others in the call do not hear you.') : t('Say what you need.'),
    thinking: t('Orlek is thinking…'),
    speaking: t('Orlek is speaking…'),
  }[state]
  return (
    <>
      {canTalk && (
        <RiridaIconButton label={t('Talk with Orlek')} onClick={() => void begin()}>
          <RiridaVoice size={18} />
        </RiridaIconButton>
      )}
      {(isOpen || error) && (
        <div className="orlek-voice">
          <ErrorNotice error={error} />
          {isOpen && (
            <>
              <span className="orlek-voice-light" data-state={state} />
              <p dir="auto" aria-live="polite">
                {liveTurn?.text || what}
              </p>
            </>
          )}
          <Button type="button" variant="outline" size="sm" onClick={stop}>
            {isOpen ? t('End the conversation') : t('Close')}
          </Button>
        </div>
      )}
    </>
  )
}
