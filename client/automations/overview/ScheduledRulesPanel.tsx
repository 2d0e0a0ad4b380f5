import { useState } from 'react'
import { useText } from '#client/automations/overview/copy.ts'
import { pauseAutomationUntil, skipNextAutomationRun } from '#client/automations/overview/data.ts'
import { useWorkdays } from '#client/automations/shared/schedule/useWorkdays.ts'
import { useMinute } from '#client/core/text/clock.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { describeAutomationSchedule } from '#common/automations/describeAutomationSchedule.ts'
import type { ScheduledRuleEntry } from '#common/automations/overview/functions.ts'
import { type AutomationSchedule, upcomingRuns } from '#common/automations/schedule.ts'
import { clockIn } from '#common/core/text/timeZones.ts'

const dayMs = 86_400_000
const MOST_LATER = 4

interface ScheduledRulesPanelProps {
  entries: readonly ScheduledRuleEntry[]
  onEditSchedule: (ruleId: string) => void
  reload: () => void
}

/** The rules that run by the clock, the next one first. */
export function ScheduledRulesPanel({ entries, onEditSchedule, reload }: ScheduledRulesPanelProps) {
  const t = useText()
  const { language } = useLanguage()
  const { formatDate } = useDates()
  const now = useMinute() * 60_000
  const [busy, setBusy] = useState('')
  const [error, setError] = useState<unknown>()

  async function act(id: string, work: () => Promise<unknown>) {
    if (busy) return
    setBusy(id)
    setError(undefined)
    try {
      await work()
      reload()
    } catch (error) {
      setError(error)
    } finally {
      setBusy('')
    }
  }

  return (
    <>
      {!!error && <Notice tone="danger">{localizeUiError(error, language) || t('Could not save. Try again.')}</Notice>}
      <ul className="automation-schedules">
        {entries.map(({ id, name, version: base, schedule, next, runs, paused_until }) => {
          const timeZone = schedule.timezone
          const calendar = schedule.calendar === 'persian' ? 'persian' : undefined
          const say = (moment: string) =>
            formatDate(moment, {
              timeZone,
              calendar,
              weekday: 'short',
              day: 'numeric',
              month: 'long',
              hour: '2-digit',
              minute: '2-digit',
            })
          const isPaused = !!paused_until && Date.parse(paused_until) > now
          return (
            <li key={id}>
              <div>
                <h3>
                  <bdi>{name}</bdi>
                </h3>
                <p>{describeAutomationSchedule(schedule, language)}</p>
                {next ? (
                  <p>
                    <strong>{say(next)}</strong>
                    {isPaused && ` · ${t('Resting until {0}', say(paused_until))}`}
                  </p>
                ) : (
                  <p role="alert" className="text-danger">
                    {t('No further run is planned.')}
                  </p>
                )}
                <p className="type-caption text-muted">
                  <bdi dir="ltr">{timeZone}</bdi> · {calendar ? t('Solar Hijri') : t('Gregorian')}
                </p>
                {next && <LaterRuns {...{ schedule, next, runs, say }} />}
              </div>
              <div className="automation-schedule-actions">
                <Button size="sm" variant="secondary" onClick={() => onEditSchedule(id)}>
                  {t('Edit schedule')}
                </Button>
                {next && (
                  <Button
                    size="sm"
                    variant="ghost"
                    disabled={!!busy}
                    onClick={() => void act(id, () => skipNextAutomationRun({ rule_id: id, base }))}
                  >
                    {t('Skip next')}
                  </Button>
                )}
                <Button
                  size="sm"
                  variant="ghost"
                  disabled={!!busy}
                  onClick={() => {
                    const until = isPaused ? null : new Date(Date.now() + dayMs).toISOString()
                    void act(id, () => pauseAutomationUntil({ rule_id: id, base, until }))
                  }}
                >
                  {isPaused ? t('Resume') : t('Pause for 24 hours')}
                </Button>
              </div>
            </li>
          )
        })}
      </ul>
    </>
  )
}

interface LaterRunsProps {
  schedule: AutomationSchedule
  next: string
  runs: number
  say: (moment: string) => string
}

/** They are worked out only for those who want to see them. */
function LaterRuns({ schedule, next, runs: had, say }: LaterRunsProps) {
  const t = useText()
  const [isOpen, setOpen] = useState(false)
  const works = useWorkdays()
  const progress = { runs: had + 1, last: clockIn(schedule.timezone, new Date(next)).day }
  const runs = isOpen ? upcomingRuns(schedule, new Date(next), MOST_LATER, works, progress) : []
  return (
    <details onToggle={event => setOpen(event.currentTarget.open)}>
      <summary>{t('More upcoming dates')}</summary>
      {isOpen && !runs.length && t('No further run is planned.')}
      <ul>
        {runs.map(({ at }) => (
          <li key={at.getTime()}>{say(at.toISOString())}</li>
        ))}
      </ul>
    </details>
  )
}
