import { useState } from 'react'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useText } from '#client/meetings/copy.ts'
import { answerMeeting } from '#client/meetings/data.ts'
import { joinMeeting, mayJoin } from '#client/meetings/joinMeeting.ts'
import { useMayReturn } from '#client/meetings/shared/useMayReturn.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import type { RecordOf } from '#common/core/records.ts'
import { isMeetingClosed } from '#common/meetings/isMeetingOver.ts'
import type { InvitationAnswer } from '#common/meetings/records.ts'

/**
 * Whether somebody comes to a meeting, and their way in. `busy` is what is under way: meanwhile nothing else is done with it here.
 * `answered` is what the person has answered to its invitation.
 */
export function useMeetingAttendance(meeting: RecordOf<'Meeting'>, answered?: string) {
  const t = useText()
  const { user } = useAuth()
  const { confirm } = useAppDialogs()
  const [busy, setBusy] = useState<'answer' | 'join' | 'end' | 'remove'>()
  const { id, title } = meeting
  const isExpected = mayJoin(meeting, user?.email, answered)
  const mayReturn = useMayReturn(isExpected || isMeetingClosed(meeting) ? undefined : id)

  async function run(what: typeof busy, work: () => Promise<unknown>) {
    if (busy) return
    setBusy(what)
    try {
      await work()
    } finally {
      setBusy(undefined)
    }
  }

  return {
    busy,
    run,
    canJoin: isExpected || mayReturn,
    /** Whoever has yet to accept does not see by which link people come in. */
    canShare: isExpected || (mayReturn && !answered),

    answer: async (answer: InvitationAnswer) => {
      const declinesSeries = answer === 'DECLINED' && !!meeting.series_id
      const isSure =
        !declinesSeries ||
        (await confirm({
          title: t('Decline all dates of this meeting?'),
          emphasis: title,
          description: t('It repeats, and your answer holds for the whole series: all later dates go too.'),
          confirmLabel: t('Decline all dates'),
          cancelLabel: t('Cancel'),
        }))
      if (!isSure) return
      await run('answer', () =>
        attempt(() => answerMeeting({ meeting_id: id, answer }), {
          failed: t('Could not save your invitation response.'),
          done: {
            title:
              answer === 'ACCEPTED'
                ? t('Invitation accepted')
                : declinesSeries
                  ? t('All dates declined')
                  : t('Invitation declined'),
            description: title,
          },
        }),
      )
    },

    join: () => run('join', () => joinMeeting(meeting, user?.email, mayReturn ? 'ACCEPTED' : answered)),
  }
}
