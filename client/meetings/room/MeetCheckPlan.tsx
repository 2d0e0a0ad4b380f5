import { MeetPanelHead } from '#client/meetings/controls/MeetPanelHead.tsx'
import { RiridaChecks } from '#client/ui/icons/RiridaChecks.ts'
import type { PageIcon } from '#client/ui/kit/AppPageHeader.tsx'
import { CheckGlyph } from '#client/ui/kit/glyphs.tsx'

interface MeetCheckPlanProps {
  title: string
  readyLabel: string
  waitingLabel: string
  rows: { icon: PageIcon; label: string; detail: string; ok: boolean }[]
}

/** What is to be done before something can begin, and how much of it is. */
export function MeetCheckPlan({ title, readyLabel, waitingLabel, rows }: MeetCheckPlanProps) {
  const done = rows.filter(({ ok }) => ok).length
  return (
    <section className="meet-checks">
      <MeetPanelHead
        icon={RiridaChecks}
        eyebrow={<bdi dir="ltr">{`${done}/${rows.length}`}</bdi>}
        title={title}
        description={done === rows.length ? readyLabel : waitingLabel}
      />
      <ul>
        {rows.map(({ icon: Icon, label, detail, ok }) => (
          <li key={label} data-ok={ok}>
            <Icon aria-hidden />
            <span>
              <b>{label}</b> <small>{detail}</small>
            </span>
            {ok ? <CheckGlyph /> : <i />}
          </li>
        ))}
      </ul>
    </section>
  )
}
