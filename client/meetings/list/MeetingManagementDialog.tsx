import type { ReactNode } from 'react'
import { useDates } from '#client/core/text/useDates.ts'
import { useText } from '#client/meetings/copy.ts'
import { InvitedMeeting } from '#client/meetings/list/InvitedMeeting.tsx'
import { LiveMeeting } from '#client/meetings/list/LiveMeeting.tsx'
import { MeetingRow } from '#client/meetings/list/MeetingRow.tsx'
import { PlannedMeeting } from '#client/meetings/list/PlannedMeeting.tsx'
import { openRecording } from '#client/meetings/openRecording.ts'
import type { useMeetings } from '#client/meetings/useMeetings.ts'
import { RiridaPlay } from '#client/ui/icons/RiridaPlay.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Dialog, DialogContent, DialogDescription, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import type { RecordOf } from '#common/core/records.ts'

export type MeetingView = 'invitations' | 'upcoming' | 'recordings' | 'rooms'

interface MeetingManagementDialogProps {
  view: MeetingView
  meetings: ReturnType<typeof useMeetings>
  onOpen: (meeting: RecordOf<'Meeting'>) => void
  onClose: () => void
}

/** All of what the page only counts. */
export function MeetingManagementDialog({ view, meetings, onOpen, onClose }: MeetingManagementDialogProps) {
  const t = useText()
  const { formatDate } = useDates()
  const { upcoming, invitations, recordings, live, liveMeetings, answerOf, isLoading, error, reload } = meetings
  const [title, lead] = {
    invitations: [t('Meeting invitations'), t('Review your invitations and respond.')],
    upcoming: [t('Upcoming meetings'), t('All upcoming meetings.')],
    recordings: [t('Meeting recordings'), t('Open and watch your saved recordings.')],
    rooms: [t('Live meetings'), t('Meetings with people connected now. Ending a meeting keeps its recordings.')],
  }[view]
  const rows: Record<MeetingView, () => ReactNode[]> = {
    invitations: () =>
      invitations.map(each => (
        <InvitedMeeting key={each.participant.id} {...each} onOpen={() => onOpen(each.meeting)} />
      )),
    upcoming: () =>
      upcoming.map((meeting, index) => (
        <PlannedMeeting
          key={meeting.id}
          meeting={meeting}
          index={index}
          isLive={live.has(meeting.id)}
          answered={answerOf(meeting)}
          onOpen={() => onOpen(meeting)}
        />
      )),
    recordings: () =>
      recordings.map(({ recording, title }) => {
        const watch = () => openRecording({ recordingId: recording.id })
        return (
          <MeetingRow
            key={recording.id}
            meeting={{ title }}
            icon={RiridaPlay}
            tone="info"
            detail={formatDate(recording.created_date, { dateStyle: 'medium', timeStyle: 'short' })}
            onOpen={watch}
          >
            <Button size="sm" variant="secondary" onClick={watch}>
              {t('Watch recording')}
            </Button>
          </MeetingRow>
        )
      }),
    rooms: () =>
      liveMeetings.map(meeting => (
        <LiveMeeting key={meeting.id} meeting={meeting} answered={answerOf(meeting)} onOpen={() => onOpen(meeting)} />
      )),
  }
  const shown = rows[view]()
  return (
    <Dialog open onOpenChange={isOpen => isOpen || onClose()}>
      <DialogContent className="meeting-dialog">
        <DialogHeader>
          <DialogTitle>{title}</DialogTitle>
          <DialogDescription>{lead}</DialogDescription>
        </DialogHeader>
        {shown.length ? (
          <ul className="meeting-list mt-lg">{shown}</ul>
        ) : isLoading || error ? (
          <UnreadRecords error={error} reload={reload} />
        ) : (
          <p className="mt-lg text-muted">{t('Nothing to show yet.')}</p>
        )}
      </DialogContent>
    </Dialog>
  )
}
