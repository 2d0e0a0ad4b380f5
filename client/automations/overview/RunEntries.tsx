import { useAutomationsPage } from '#client/automations/overview/AutomationsContext.ts'
import { useText } from '#client/automations/overview/copy.ts'
import { RuleWords } from '#client/automations/overview/RuleWords.tsx'
import { useAgeLabel } from '#client/core/text/useAgeLabel.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { automationRunStatusLabel } from '#common/automations/advice/automationRunStatusLabel.ts'
import type { AutomationRuleItem, RunEntry } from '#common/automations/overview/functions.ts'

interface RunEntriesProps {
  entries: readonly RunEntry[]
  rules: ReadonlyMap<string, AutomationRuleItem>
}

/** Runs with the rules to which they belong. Each leads to what became of it. */
export function RunEntries({ entries, rules }: RunEntriesProps) {
  const t = useText()
  const { language } = useLanguage()
  const { formatDate } = useDates()
  const { openRuns } = useAutomationsPage()
  const ageLabel = useAgeLabel()
  return (
    <ul className="automation-runs">
      {entries.flatMap(({ automation_rule_id, run_id, status, at, count, until, is_held, title }) => {
        const rule = rules.get(automation_rule_id)
        if (!rule) return []
        const { label, tone } = is_held
          ? { label: t('Paused'), tone: 'muted' }
          : automationRunStatusLabel(status, language)
        return (
          <li key={run_id}>
            <button type="button" onClick={() => openRuns(rule, run_id ?? undefined)}>
              {title && <bdi className="font-medium">{title}</bdi>}
              <span>
                <RuleWords rule={rule} />
              </span>
              <small>
                <span className={`automation-rule-health is-${tone}`}>{label}</span>
                {count > 1 && <span>{t('{0} runs', count)}</span>}
                <span>
                  {until
                    ? t('goes on {0}', formatDate(until, { dateStyle: 'medium', timeStyle: 'short' }))
                    : ageLabel(at)}
                </span>
              </small>
            </button>
          </li>
        )
      })}
    </ul>
  )
}
