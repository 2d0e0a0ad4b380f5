import { useSearchParams } from 'react-router'
import { useCurrentCall } from '#client/calls/shared/currentCall.ts'
import { entities } from '#client/core/data/entities.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useText } from '#client/meetings/copy.ts'
import { copyMeetingLink } from '#client/meetings/copyMeetingLink.tsx'
import { closeMeetingRoom, deleteMeeting } from '#client/meetings/data.ts'
import { meetingShareAddress } from '#client/meetings/meetingShareAddress.ts'
import { openScheduler } from '#client/meetings/shared/openScheduler.ts'
import { useMeetingAttendance } from '#client/meetings/shared/useMeetingAttendance.ts'
import { useMeetingTime } from '#client/meetings/useMeetingTime.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import type { RecordOf } from '#common/core/records.ts'

/** All that people do with a meeting. `answered` is what the person has answered to its invitation. */
export function useMeetingActions(meeting: RecordOf<'Meeting'>, answered?: string) {
  const t = useText()
  const email = useAuth().user?.email.toLowerCase()
  const timeOf = useMeetingTime()
  const [, setAddress] = useSearchParams()
  const { confirm, prompt } = useAppDialogs()
  const { run, ...attendance } = useMeetingAttendance(meeting, answered)
  const { id, title, organizer_email } = meeting

  /** The page goes on with another meeting, as if nobody had chosen this one. */
  function forget(isSeries: boolean) {
    const shown = new URLSearchParams(window.location.search).get('meeting')
    if (shown === id || (isSeries && shown?.startsWith(meeting.series_id!))) setAddress({}, { replace: true })
  }

  return {
    ...attendance,
    isOrganizer: organizer_email === email,
    /** They are in its call already, and joining leads back to it. */
    isInside: useCurrentCall()?.view?.call.scope_id === id,
    link: meetingShareAddress(meeting),

    copyLink: () => copyMeetingLink(meeting),

    edit: () => openScheduler({ meeting }),

    end: async () => {
      const isSure = await confirm({
        title: t('End this meeting for everyone?'),
        description: t('The live call will end and its link will close. Recordings are kept.'),
        confirmLabel: t('End for everyone'),
        cancelLabel: t('Cancel'),
        destructive: true,
      })
      if (isSure)
        await run('end', () =>
          attempt(() => closeMeetingRoom({ meeting_id: id }), { failed: t('Could not close the room.') }),
        )
    },

    remove: async () => {
      // Where nobody can be asked, nothing can be deleted either.
      const booked = await entities.Appointment.filter({ meeting_id: id }).catch(() => [])
      const guest = booked.find(({ end_at }) => Date.parse(end_at) > Date.now())?.guest_name
      const description = t('Its recordings and transcripts are deleted too.')
      const question = {
        title: t('Delete this meeting?'),
        description: guest
          ? `${description} ${t('{0}, who has booked it, gets an email about it.', guest)}`
          : description,
        confirmLabel: t('Delete meeting'),
        cancelLabel: t('Cancel'),
        destructive: true,
      }
      const answer = meeting.series_id
        ? await prompt({
            ...question,
            inputType: 'select',
            inputLabel: `${title} · ${timeOf(meeting)}`, // its dates have the same name
            defaultValue: 'one',
            options: [
              { value: 'one', label: t('Only this one') },
              { value: 'following', label: t('This one and all later ones') },
            ],
          })
        : await confirm({ ...question, emphasis: title })
      if (!answer) return
      const with_following = answer === 'following'
      await run('remove', async () => {
        const isDone = await attempt(() => deleteMeeting({ meeting_id: id, with_following }), {
          failed: t('The meeting was not deleted'),
          done: { title: t('Meeting deleted'), description: title },
        })
        if (isDone) forget(with_following)
      })
    },
  }
}
