import { stepOf } from '#common/automations/catalogue/actions.ts'
import { events } from '#common/automations/catalogue/allRules.ts'

interface Action {
  type?: string
  params?: { then?: unknown; otherwise?: unknown; [name: string]: unknown }
}

/** A rule as it is stored, or as older pages sent it. */
export interface AutomationRule {
  trigger_json?: { eventType?: string } | null
  triggerJson?: { eventType?: string } | null
  process_form_id?: string | null
  actions_json?: readonly (Action | null)[] | null
  actionsJson?: readonly (Action | null)[] | null
}

/** By the part of their names before the point: what one event of an area needs, all do. */
const appOfArea = new Map(
  Object.entries(events).flatMap(([type, { app }]) => (app ? [[type.split('.')[0]!, app]] : [])),
)

/** The application that an event or an action belongs to. Empty for what everybody has. */
export function automationIntegrationApp(type: string) {
  const [area = '', ...more] = type.split('.')
  return stepOf(type)?.app ?? (more.length ? appOfArea.get(area) : undefined) ?? ''
}

const actionsIn = (list: unknown) => (Array.isArray(list) ? (list as (Action | null)[]) : [])

/** The applications without which a rule can not run, as the first of its steps needs them. */
export function automationRequiredApps(rule: AutomationRule) {
  const trigger = rule.trigger_json ?? rule.triggerJson
  const apps = new Set([automationIntegrationApp(trigger?.eventType ?? ''), rule.process_form_id ? 'forms' : ''])
  const waiting = [...actionsIn(rule.actions_json ?? rule.actionsJson)]
  const seen = new Set<Action>()
  while (waiting.length) {
    const action = waiting.pop()
    if (!action || seen.has(action)) continue // a branch may lead back
    seen.add(action)
    apps.add(automationIntegrationApp(action.type ?? ''))
    waiting.push(...actionsIn(action.params?.then), ...actionsIn(action.params?.otherwise))
  }
  apps.delete('')
  return [...apps]
}
