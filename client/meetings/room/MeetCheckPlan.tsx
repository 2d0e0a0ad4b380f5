import { useLanguage } from '#client/core/text/useLanguage.ts'
import { MeetPanelHead } from '#client/meetings/controls/MeetPanelHead.tsx'
import { RiridaChecks } from '#client/ui/icons/RiridaChecks.ts'
import type { PageIcon } from '#client/ui/kit/AppPageHeader.tsx'
import { CheckGlyph } from '#client/ui/kit/glyphs.tsx'
import { formatNumber } from '#common/core/text/numbers.ts'

interface MeetCheckPlanProps {
  title: string
  readyLabel: string
  waitingLabel: string
  rows: { icon: PageIcon; label: string; detail: string; ok: boolean }[]
}

/** What is to be done before something can begin, and how much of it is. */
export function MeetCheckPlan({ title, readyLabel, waitingLabel, rows }: MeetCheckPlanProps) {
  const { language } = useLanguage()
  const done = rows.filter(({ ok }) => ok).length
  return (
    <section className="meet-checks">
      <MeetPanelHead
        icon={RiridaChecks}
        eyebrow={<bdi dir="ltr">{`${formatNumber(done, language)}/${formatNumber(rows.length, language)}`}</bdi>}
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
