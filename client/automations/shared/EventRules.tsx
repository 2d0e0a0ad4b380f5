import '#client/automations/overview/Overview.css'
import { type ReactNode, useMemo } from 'react'
import { useNavigate } from 'react-router'
import { AutomationsContext } from '#client/automations/overview/AutomationsContext.ts'
import { useText } from '#client/automations/overview/copy.ts'
import { RuleRow } from '#client/automations/overview/RuleRow.tsx'
import { useAutomationNames } from '#client/automations/overview/useAutomationNames.ts'
import { useAutomations } from '#client/automations/overview/useAutomations.ts'
import { useOutdatedRules } from '#client/automations/overview/useOutdatedRules.ts'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { canOpenTaskAutomation } from '#common/access/workspaceAccess.ts'
import type { AutomationRuleItem } from '#common/automations/overview/functions.ts'

interface EventRulesProps {
  workspaceId: string
  /** Whether a rule belongs there. */
  isShown: (rule: AutomationRuleItem) => boolean
  /** Stands there while there is none. */
  empty: ReactNode
}

const none: AutomationRuleItem[] = []

/** The rules that listen to what happens in a feature, on a page of that. */
export function EventRules({ workspaceId, isShown, empty }: EventRulesProps) {
  const t = useText()
  const go = useNavigate()
  const mayOpenAll = canOpenTaskAutomation(useWorkspaceAccess())
  const { answer, error, reload } = useAutomations()
  const items = answer?.items ?? none
  const rules = useMemo(() => items.filter(isShown), [items, isShown])
  const names = useAutomationNames(workspaceId, rules)
  const outdated = useOutdatedRules(workspaceId, rules)
  const page = useMemo(
    () => ({
      workspaceId,
      names,
      governance: answer?.governance ?? { canManageWorkspaceRules: false },
      reload,
      attention: new Map(answer?.overview.attention.map(entry => [entry.automation_rule_id, entry])),
      openRuns: ({ id: rule }: AutomationRuleItem, run?: string) =>
        void go(
          mayOpenAll
            ? createPageUrl('Automations', { rule, run })
            : createPageUrl('OfficeAutomation', { tab: 'process', rule, run }),
        ),
      chosen: undefined,
      outdated,
    }),
    [workspaceId, names, outdated, answer, reload, go, mayOpenAll],
  )
  if (!answer)
    return (
      <UnreadRecords
        error={(error as Error | undefined) ?? null}
        reload={reload}
        title={t('Could not load automations.')}
      />
    )
  if (!rules.length) return empty
  return (
    <AutomationsContext value={page}>
      <ul className="automation-rules">
        {rules.map(rule => (
          <RuleRow key={rule.id} rule={rule} />
        ))}
      </ul>
    </AutomationsContext>
  )
}
