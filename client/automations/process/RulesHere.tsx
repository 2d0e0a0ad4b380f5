import { type ReactNode, useMemo } from 'react'
import { useSearchParams } from 'react-router'
import { AutomationsContext } from '#client/automations/overview/AutomationsContext.ts'
import { useAutomationNames } from '#client/automations/overview/useAutomationNames.ts'
import type { useAutomations } from '#client/automations/overview/useAutomations.ts'
import type { AutomationRuleItem } from '#common/automations/overview/functions.ts'

interface RulesHereProps {
  workspaceId: string
  rules: readonly AutomationRuleItem[]
  answer: NonNullable<ReturnType<typeof useAutomations>['answer']>
  reload: () => void
  children: ReactNode
}

/** What rows of rules go by among the processes. */
export function RulesHere({ workspaceId, rules, answer, reload, children }: RulesHereProps) {
  const { governance, overview } = answer
  const names = useAutomationNames(workspaceId, rules)
  const [, setSearch] = useSearchParams()
  const page = useMemo(
    () => ({
      workspaceId,
      names,
      governance,
      reload,
      attention: new Map(overview.attention.map(entry => [entry.automation_rule_id, entry])),
      openRuns: ({ id }: AutomationRuleItem, run = '') => setSearch({ tab: 'process', rule: id, ...(run && { run }) }),
      chosen: undefined,
    }),
    [workspaceId, names, governance, reload, overview, setSearch],
  )
  return <AutomationsContext value={page}>{children}</AutomationsContext>
}
