import type { AutomationEventType } from '#common/automations/catalogue/events.ts'
import type {
  ApprovalStatus,
  AutomationAction,
  AutomationTrigger,
  ConditionGroup,
  ScopeType,
} from '#common/automations/model/rule.ts'
import type { Language } from '#common/core/text/language.ts'

/** What people set of a rule. */
export interface AutomationRuleFields {
  name: string
  scope_type: ScopeType
  /** Null for `WORKSPACE`. */
  scope_id?: string | null
  /** In whose name it acts, and with whose rights. */
  run_as_user_email: string
  trigger_json: AutomationTrigger
  /** Null: it always runs. */
  conditions_json?: ConditionGroup | null
  actions_json: AutomationAction[]
  is_active: boolean
}

/** All of a rule that says what it does. */
export type RuleContent = Omit<AutomationRuleFields, 'name' | 'is_active'>

declare module '#common/core/records.ts' {
  interface Records {
    /** One for each rule that has run: it changes whenever there is something new among its runs, which lie elsewhere. */
    AutomationRun: { automation_rule_id: string; seen_at: string }
    /** Something that happens by itself. What has come of it (`RuleActivity`, `AutomationRun`) lies elsewhere. */
    AutomationRule: AutomationRuleFields & {
      /** The event to which it listens, by which it is found. Only the server writes it. */
      event: AutomationEventType | ''
      approval_status: ApprovalStatus
      last_edited_by: string
      /** A rule on a schedule rests until then. */
      paused_until?: string | null
      /** Whose rule it is. The author stays the same when somebody hands it on. */
      owner_email: string
      /** The form with which its process begins. */
      process_form_id?: string | null
      process_language?: Language | null
      /** How often something has been published of a rule on what happens in the CRM. */
      version?: number
      /** What somebody has changed in it since, and nobody has published. */
      draft_json?: RuleContent | null
    }
  }
}
