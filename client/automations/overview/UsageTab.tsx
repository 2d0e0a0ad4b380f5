import { useText } from '#client/automations/overview/copy.ts'
import { countUsage } from '#client/automations/overview/visibleRules.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { Progress } from '#client/ui/kit/Progress.tsx'
import { familyLabel } from '#common/automations/catalogue/labels.ts'
import type { AutomationRuleItem } from '#common/automations/overview/functions.ts'
import { formatNumber } from '#common/core/text/numbers.ts'

/** For which parts of the product the workspace has rules. */
export function UsageTab({ rules }: { rules: readonly AutomationRuleItem[] }) {
  const t = useText()
  const { language } = useLanguage()
  const usage = countUsage(rules)
  const most = usage[0]?.count ?? 1
  const runs = rules.reduce((sum, { run_count }) => sum + run_count, 0)
  return (
    <div className="automation-usage">
      <p className="text-muted">
        {t(
          '{0} of {1} automations are active. Runs so far: {2}.',
          rules.filter(({ is_active }) => is_active).length,
          rules.length,
          runs,
        )}
      </p>
      <dl>
        {usage.map(({ area, count }) => (
          <div key={area}>
            <dt>{familyLabel(area, language)}</dt>
            <dd>
              <Progress value={(count / most) * 100} aria-label={familyLabel(area, language)} />
              {formatNumber(count, language)}
            </dd>
          </div>
        ))}
      </dl>
    </div>
  )
}
