import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/planning/copy.ts'
import { useReportWords } from '#client/planning/reports/useReportWords.ts'
import { findProfiles, personName } from '#client/ui/people/personProfile.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { formatNumber } from '#common/core/text/numbers.ts'
import type { WorkReport } from '#common/planning/workReport.ts'

interface WorkBriefProps {
  report: WorkReport
  showOverdue: () => void
}

/** What somebody wants to know first of the work of many. */
export function WorkBrief({ report, showOverdue }: WorkBriefProps) {
  const t = useText()
  const { language } = useLanguage()
  const { duration } = useReportWords()
  const { everybody } = useMemberDirectory()
  const { summary, chart_members, logged_seconds } = report
  const [busiest] = chart_members
    .filter(({ assigned_open }) => assigned_open > 0)
    .toSorted((a, b) => b.assigned_open - a.assigned_open || b.assigned_overdue - a.assigned_overdue)
  const [profile] = busiest ? findProfiles(everybody, [busiest.email]) : []
  const loggers = chart_members.filter(({ seconds }) => (seconds ?? 0) > 0).length
  return (
    <div className="report-brief">
      <div>
        <span>{t('Overdue work')}</span>
        <button type="button" onClick={showOverdue} className={summary.overdue ? 'is-at-risk' : undefined}>
          {formatNumber(summary.overdue, language)}
        </button>
        {summary.open > 0 && (
          <small>
            {t('{0} of open tasks', formatNumber(summary.overdue / summary.open, language, { style: 'percent' }))}
          </small>
        )}
      </div>
      <div>
        <span>{t('Most open assignments')}</span>
        <b>
          <bdi className="truncate">{profile ? personName(profile) : t('Nobody')}</bdi>
        </b>
        {busiest && (
          <small>
            {busiest.assigned_open === 1 ? t('1 open assignment') : t('{0} open assignments', busiest.assigned_open)}
          </small>
        )}
      </div>
      <div>
        <span>{t('Time logged')}</span>
        <b>{duration(logged_seconds && logged_seconds / 60)}</b>
        {loggers > 0 && <small>{t('People who logged time · {0}', loggers)}</small>}
      </div>
    </div>
  )
}
