import { createDialog } from '#client/ui/kit/createDialog.ts'
import type { MeetingChoice } from '#common/meetings/meetingFigures.ts'

/** Lists the meetings behind a number. */
export const openCountedMeetings = createDialog<{ title: string; choice: MeetingChoice }>(
  () => import('#client/dashboards/work/CountedMeetings.tsx'),
)
