import type { MeetingForm } from '#client/meetings/schedule/meetingForm.ts'
import { createDialog } from '#client/ui/kit/createDialog.ts'
import type { RecordOf } from '#common/core/records.ts'

export interface Scheduling {
  /** The one that is changed. Without it a new one is planned. */
  meeting?: RecordOf<'Meeting'>
  /** What a new one begins with. */
  draft?: Partial<MeetingForm>
  /** The event of a sprint that it is held for. */
  scrum?: { sprint_id: string; event_id: string }
  onSaved?: (meeting: RecordOf<'Meeting'>) => void
}

/** Plans a meeting, or changes one. */
export const openScheduler = createDialog<Scheduling>(() => import('#client/meetings/schedule/SchedulerDialog.tsx'))
