/*
 * Shows the transcript of a running call together with the control that starts or stops the
 * writing. Who writes is derived from the call's view at each render and not kept here, so the
 * button follows the view; only the busy state is local. The control depends on who that is:
 * somebody else's writing is merely named, while one's own, or none at all, gives a button.
 */
import { useState } from 'react'
import { useIsOrlekOffered } from '#client/core/access/useIsOrlekOffered.ts'
import { useText } from '#client/meetings/transcripts/copy.ts'
import { setNotetaker } from '#client/meetings/transcripts/data.ts'
import { MeetingTranscriptPanel } from '#client/meetings/transcripts/shared/MeetingTranscriptPanel.tsx'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import type { CallView } from '#common/calls/functions.ts'
import { findNotetaker } from '#common/transcripts/findNotetaker.ts'

interface CallTranscriptPanelProps {
  view: CallView
  /** The person at this device. */
  email: string
  /** The page of a link has room for nothing but the call. */
  isForReading?: boolean
  onClose: () => void
}

/** What is said in a call that runs, and what begins and ends that it is written down. */
export default function CallTranscriptPanel({ view, email, isForReading, onClose }: CallTranscriptPanelProps) {
  const t = useText()
  const { call, participants } = view
  const [isBusy, setIsBusy] = useState(false)
  const writes = findNotetaker(view)
  // Somebody who is no longer among the participants, or has no name, appears by the id itself.
  const nameOf = (id: string) => participants.find(({ user_email }) => user_email === id)?.user_name ?? id

  // The message for a failure names the state that remains: after a failed start nothing is
  // written down, after a failed stop the writing goes on.
  async function turn(isOn: boolean) {
    setIsBusy(true)
    await attempt(() => setNotetaker({ callId: call.id, isOn }), {
      failed: isOn ? t('The call is not written down') : t('The call is still written down'),
    })
    setIsBusy(false)
  }
  const hint =
    call.scope_type === 'CHAT_CHANNEL'
      ? t('Everybody in the call sees it, and afterwards it stands in the conversation.')
      : t('Everybody in the call sees it.')
  // The button is reached only if nobody writes or this person does, so !writes is the right
  // request in both cases: on for the first, off for the second. The hint about who will see the
  // text stands there only before the start.
  const tools =
    writes && writes !== email ? (
      <p className="text-muted">{t('{0} has it written down.', nameOf(writes))}</p>
    ) : (
      <>
        <Button variant="outline" busy={isBusy} onClick={() => void turn(!writes)}>
          {writes ? t('Stop writing down') : t('Write down what is said')}
        </Button>
        {!writes && <p className="text-muted">{hint}</p>}
      </>
    )
  return (
    <MeetingTranscriptPanel
      call={call}
      isForReading={isForReading}
      tools={tools}
      hasNotes={useIsOrlekOffered()}
      onClose={onClose}
    />
  )
}
