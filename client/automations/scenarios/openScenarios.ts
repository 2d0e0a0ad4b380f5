import { createDialog } from '#client/ui/kit/createDialog.ts'
import type { AutomationNameMaps } from '#common/automations/sentences/nameMaps.ts'
import type { RecordOf } from '#common/core/records.ts'

export interface ScenariosOfRule {
  rule: RecordOf<'AutomationRule'>
  workspaceId: string
  names: AutomationNameMaps
}

/** Tries a stored rule on what could happen. Nothing of it does. */
export const openScenarios = createDialog<ScenariosOfRule>(() => import('#client/automations/scenarios/Scenarios.tsx'))
