import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/planning/copy.ts'
import { useReportWords } from '#client/planning/reports/useReportWords.ts'
import { PersonAvatar } from '#client/ui/people/PersonAvatar.tsx'
import { findProfiles, personName } from '#client/ui/people/personProfile.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { formatNumber } from '#common/core/text/numbers.ts'
import type { WorkReport } from '#common/planning/workReport.ts'

type Member = WorkReport['chart_members'][number]

const colors = ['var(--rd-primary)', 'var(--chart-3)']

interface PersonCardsProps {
  members: readonly Member[]
  teamsOf: (email: string) => string[]
  /** How many open tasks each should have at most, or 0. */
  target: number
}

/** How much one person has to do, or two beside each other. */
export function PersonCards({ members, teamsOf, target }: PersonCardsProps) {
  const t = useText()
  const { language } = useLanguage()
  const { duration } = useReportWords()
  const { everybody } = useMemberDirectory()
  const count = (value: number) => formatNumber(value, language)

  const figures: { label: string; read: (member: Member) => number; say: (member: Member) => string; isRisk?: true }[] =
    [
      { label: t('Open assignments'), read: one => one.assigned_open, say: one => count(one.assigned_open) },
      {
        label: t('Overdue assignments'),
        read: one => one.assigned_overdue,
        say: one => count(one.assigned_overdue),
        isRisk: true,
      },
      { label: t('Completed'), read: one => one.completed, say: one => count(one.completed) },
      { label: t('High or urgent assignments'), read: one => one.high_priority, say: one => count(one.high_priority) },
      {
        label: t('Estimated open work'),
        read: one => one.estimated_minutes,
        say: one => (one.estimated_count ? duration(one.estimated_minutes) : t('No estimate')),
      },
      { label: t('Time logged'), read: one => one.seconds ?? 0, say: one => duration(one.seconds && one.seconds / 60) },
    ]
  return (
    <div className="report-people">
      {members.map((member, at) => {
        const [profile = member] = findProfiles(everybody, [member.email])
        const excess = member.assigned_open - target
        const inTeams = teamsOf(member.email)
        return (
          <section key={member.email} aria-label={personName(profile)}>
            <header>
              <PersonAvatar profile={profile} size={32} aria-hidden />
              <div>
                <h2>
                  <bdi>{personName(profile)}</bdi>
                </h2>
                <bdi dir="ltr">{member.email}</bdi>
                {inTeams.length > 0 && <p>{inTeams.join(' · ')}</p>}
              </div>
            </header>
            {target > 0 && (
              <p className={excess > 0 ? 'report-note is-at-risk' : 'report-note'}>
                {t('{0} / {1} open assignment target', member.assigned_open, target)}
                {excess > 0 && ` · ${t('{0} above target', excess)}`}
              </p>
            )}
            <dl>
              {figures.map(({ label, read, say, isRisk }) => (
                <div key={label}>
                  <dt>{label}</dt>
                  <dd className={isRisk && read(member) > 0 ? 'is-at-risk' : undefined}>{say(member)}</dd>
                  {members.length === 2 && (
                    <i
                      className="report-person-bar"
                      style={{
                        width: `${(read(member) / Math.max(1, ...members.map(read))) * 100}%`,
                        background: colors[at],
                      }}
                    />
                  )}
                </div>
              ))}
            </dl>
          </section>
        )
      })}
    </div>
  )
}
