import { useRef, useState } from 'react'
import { currentCall } from '#client/calls/shared/currentCall.ts'
import { startCall } from '#client/calls/shared/startCall.ts'
import { useLeavingQuestion } from '#client/calls/shared/useLeavingQuestion.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useText } from '#client/meetings/copy.ts'
import { copyMeetingLink } from '#client/meetings/copyMeetingLink.tsx'
import { deleteMeeting, openMeeting } from '#client/meetings/data.ts'
import { meetingShareAddress } from '#client/meetings/meetingShareAddress.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { ToastAction } from '#client/ui/feedback/ToastAction.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { userDisplayName } from '#common/core/text/displayName.ts'

/** Meetings without a time: one that begins now, or a link under which people meet whenever they like. */
export function useOpenMeeting(onOpened: (id: string) => void) {
  const t = useText()
  const { user } = useAuth()
  const [newLink, setNewLink] = useState<RecordOf<'Meeting'>>()
  const mayLeave = useLeavingQuestion()
  const [busy, setBusy] = useState<'INSTANT' | 'LINK'>()

  /** At once: nobody has to look at anything first. */
  async function startNow(meeting: RecordOf<'Meeting'>) {
    const { id, title } = meeting
    await startCall({ scopeType: 'MEETING', scopeId: id, label: title, isVideo: true, invitees: [] })
    // It has said why it failed. Without it nobody needs the meeting.
    if (currentCall.get()?.view?.call.scope_id !== id) return void deleteMeeting({ meeting_id: id }).catch(() => {})
    toast({
      title: t('Others join with this link'),
      description: <bdi dir="ltr">{meetingShareAddress(meeting)}</bdi>,
      action: <ToastAction onClick={() => void copyMeetingLink(meeting)}>{t('Copy link')}</ToastAction>,
    })
  }

  // Whoever presses again after a lost answer gets the meeting that was made then.
  const sent = useRef<Partial<Record<'INSTANT' | 'LINK', string>>>({})
  async function open(mode: 'INSTANT' | 'LINK') {
    if (busy || (mode === 'INSTANT' && !(await mayLeave()))) return
    setBusy(mode)
    const name = user ? userDisplayName(user) : ''
    const title = mode === 'INSTANT' ? t('{0} · Instant meeting', name) : t('{0} · Meeting link', name)
    await attempt(
      async () => {
        const request_id = (sent.current[mode] ??= crypto.randomUUID())
        const { meeting } = await openMeeting({ request_id, mode, title })
        delete sent.current[mode]
        onOpened(meeting.id)
        if (mode === 'LINK') setNewLink(meeting)
        if (mode === 'INSTANT') await startNow(meeting)
      },
      { failed: t('The meeting was not created') },
    )
    setBusy(undefined)
  }

  return { busy, open, newLink, forgetLink: () => setNewLink(undefined) }
}
