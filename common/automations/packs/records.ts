import type { PackRule } from '#common/automations/packs/builtInAutomationPacks.ts'

/** What somebody has done with a rule. */
export const AUDIT_ACTIONS = [
  'created',
  'edited',
  'paused',
  'resumed',
  'approved',
  'rejected',
  'transferred',
  'deleted',
] as const
export type AuditAction = (typeof AUDIT_ACTIONS)[number]

declare module '#common/core/records.ts' {
  interface Records {
    /** Rules that a workspace keeps together, to add them again. */
    AutomationPack: {
      name: string
      description: string
      team: string
      /** As they were when this version was made, with the names that tags, options, roles and stages have by now. */
      rules: PackRule[]
      /** From which of its rules they come. */
      rule_ids: string[]
      version_number: number
    }
    /** A line of the history of all rules, also of those that are gone. */
    AutomationAudit: { rule_id: string; rule_name: string; action: AuditAction; detail?: string | null }
  }
}
