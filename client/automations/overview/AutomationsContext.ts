import { createContext, use } from 'react'
import type { AutomationGovernance } from '#common/automations/advice/ruleAdviceNotes.ts'
import type { AutomationRuleItem, RunEntry } from '#common/automations/overview/functions.ts'
import type { AutomationNameMaps } from '#common/automations/sentences/nameMaps.ts'

/** What all parts of the page go by. */
interface AutomationsPage {
  workspaceId: string
  names: AutomationNameMaps
  governance: AutomationGovernance
  /** The run that needs somebody, by its rule. */
  attention: ReadonlyMap<string, RunEntry>
  /** The rules that name a stage or a queue of the CRM which nobody uses any more, where all stand together. */
  outdated?: ReadonlySet<string>
  reload: () => void
  openRuns: (rule: AutomationRuleItem, runId?: string) => void
  /** The rules that are chosen for the same, or nothing while nobody chooses any. */
  chosen: ReadonlySet<string> | undefined
  /** Missing where there are only a few. */
  choose?: (ids: ReadonlySet<string> | undefined) => void
}

export const AutomationsContext = createContext<AutomationsPage | null>(null)

export function useAutomationsPage() {
  const page = use(AutomationsContext)
  if (!page) throw new Error('Rules are shown within AutomationsContext')
  return page
}
