import { createDialog } from '#client/ui/kit/createDialog.ts'
import type { AutomationRuleItem } from '#common/automations/overview/functions.ts'
import type { RecordOf } from '#common/core/records.ts'

export interface PacksProps {
  rules: readonly AutomationRuleItem[]
  packs: readonly RecordOf<'AutomationPack'>[]
  mayManage: boolean
  /** Something was added or changed. */
  onChange: () => void
}

/** Sets of rules to begin with, and those that the workspace keeps for itself. */
export const openPacks = createDialog<PacksProps>(() => import('#client/automations/packs/Packs.tsx'))

export const openRuleImport = createDialog<{ onDone: () => void }>(
  () => import('#client/automations/packs/ImportRules.tsx'),
)

export const openAudits = createDialog(() => import('#client/automations/packs/Audits.tsx'))
