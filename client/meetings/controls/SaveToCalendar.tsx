import { entities } from '#client/core/data/entities.ts'
import { safeFileName } from '#client/core/files/safeFileName.ts'
import { useText } from '#client/meetings/controls/copy.ts'
import { downloadICalendar } from '#client/meetings/controls/downloadICalendar.ts'
import { meetingShareAddress } from '#client/meetings/meetingShareAddress.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaCalendarPlus } from '#client/ui/icons/RiridaCalendarPlus.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import type { RecordOf } from '#common/core/records.ts'

/** Gives somebody a meeting, or all of its series, for a calendar that they keep elsewhere. */
export function SaveToCalendar({ meeting }: { meeting: RecordOf<'Meeting'> }) {
  const t = useText()
  const { title, series_id } = meeting
  async function save() {
    const all = series_id ? await entities.Meeting.filter({ series_id }, 'start_at', 250) : [meeting]
    const events = all.map(each => ({ ...each, meeting_url: meetingShareAddress(each) }))
    await downloadICalendar(safeFileName(`${title}.ics`), events)
  }
  return (
    <Button variant="ghost" onClick={() => void attempt(save, { failed: t('The meeting was not saved') })}>
      <RiridaCalendarPlus size={16} />
      {t('Save for my calendar')}
    </Button>
  )
}
