import { useText } from '#client/meetings/copy.ts'
import { MeetArtifactsPanel } from '#client/meetings/transcripts/shared/MeetArtifactsPanel.tsx'
import { RiridaChevronLeft } from '#client/ui/icons/RiridaChevronLeft.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import type { RecordOf } from '#common/core/records.ts'

/** What is left of a meeting to somebody who is off it: the calls in which they were. */
export function FormerMeeting({ call, onClose }: { call: RecordOf<'CallSession'>; onClose: () => void }) {
  const t = useText()
  const title = call.scope_label || t('Meeting')
  return (
    <article aria-label={title} className="meet-room">
      <Button variant="ghost" size="sm" className="meet-room-back" onClick={onClose}>
        <RiridaChevronLeft size={16} className="rtl:-scale-x-100" />
        {t('All meetings')}
      </Button>
      <header>
        <div>
          <h2 dir="auto" className="type-h2">
            {title}
          </h2>
          <p className="text-muted">{t('You are no longer in this meeting. The calls you were in stay here.')}</p>
        </div>
      </header>
      <MeetArtifactsPanel meeting={{ id: call.scope_id, workspace_id: call.workspace_id }} />
    </article>
  )
}
