import { hearsAsPerson } from '#common/automations/catalogue/events.ts'
import { automationTokenLabel } from '#common/automations/catalogue/labels.ts'
import { triggerTaskContext } from '#common/automations/catalogue/triggers.ts'
import { describeAutomationSchedule } from '#common/automations/describeAutomationSchedule.ts'
import { automationTaskContextAfter } from '#common/automations/model/taskContext.ts'
import type { AutomationRuleFields } from '#common/automations/records.ts'
import { textIn } from '#common/automations/sentences/copy.ts'
import { describeAutomationAction } from '#common/automations/sentences/describeAutomationAction.ts'
import { conditionClause } from '#common/automations/sentences/describeAutomationCondition.ts'
import { describeTriggerFilters } from '#common/automations/sentences/describeTriggerFilters.ts'
import { joinAutomationWords } from '#common/automations/sentences/joinAutomationWords.ts'
import { type AutomationNameMaps, nameIn, personIn } from '#common/automations/sentences/nameMaps.ts'
import { toPhrase } from '#common/automations/sentences/toPhrase.ts'
import type { Language } from '#common/core/text/language.ts'

type Described = Pick<AutomationRuleFields, 'trigger_json' | 'conditions_json' | 'actions_json'> &
  Partial<Pick<AutomationRuleFields, 'scope_type' | 'scope_id'>>

/** In Turkish nothing stands before the event. */
const capitalize = (text: string, language: Language) => text.charAt(0).toLocaleUpperCase(language) + text.slice(1)

/** What a rule waits for: "When status changed to Review", "Every day at 06:30". */
function describeCause({ trigger_json, conditions_json }: Described, language: Language, names: AutomationNameMaps) {
  const t = textIn(language)
  const { eventType, filtersJson, schedule } = trigger_json
  const filters = describeTriggerFilters(eventType, filtersJson, language, names)
  const event = () => t('When {0}', toPhrase(automationTokenLabel(eventType, language), language) + filters)
  const cause =
    eventType === 'schedule.due'
      ? schedule && describeAutomationSchedule(schedule, language)
      : eventType === 'manual.requested'
        ? t('When somebody starts it')
        : capitalize(event(), language)
  if (!conditions_json?.conditions.length) return cause ?? ''
  return t('{0}, if {1}', cause ?? '', conditionClause(conditions_json, language, names))
}

function describeEffect({ trigger_json, actions_json }: Described, language: Language, names: AutomationNameMaps) {
  let task = triggerTaskContext(trigger_json.eventType)
  const steps = actions_json.map(action => {
    const step = describeAutomationAction(action, language, task, names)
    task = automationTaskContextAfter([action], task)
    return step
  })
  return joinAutomationWords(steps, language) || textIn(language)('run the selected action')
}

/** A rule in its two halves, which screens show in different tones. */
export function ruleHalves(rule: Described, language: Language, names: AutomationNameMaps = {}) {
  const { scope_type, scope_id = null } = rule
  const there = scope_type ? { ...names, statusNameByKey: names.statusNamesIn?.({ scope_type, scope_id }) } : names
  return { cause: describeCause(rule, language, there), effect: describeEffect(rule, language, there) }
}

/** A rule in one sentence: "When task completed, if priority is High: notify the followers." */
export function describeAutomationRule(rule: Described, language: Language = 'en', names: AutomationNameMaps = {}) {
  const { cause, effect } = ruleHalves(rule, language, names)
  return `${cause}: ${effect}.`
}

interface Listening extends Pick<AutomationRuleFields, 'scope_type' | 'scope_id'> {
  trigger_json?: AutomationRuleFields['trigger_json']
  run_as_user_email?: string
}

/** Where a rule listens. Of customers, colleagues see no more than their own records, and neither do their rules. */
export function describeRuleScope(
  { scope_type, scope_id, trigger_json, run_as_user_email }: Listening,
  names: AutomationNameMaps,
  language: Language,
) {
  const t = textIn(language)
  if (trigger_json && hearsAsPerson(trigger_json.eventType))
    return t('Records that {0} may open', personIn(names, run_as_user_email))
  if (scope_type === 'WORKSPACE') return t('Workspace-wide')
  const kinds = {
    SPACE: [t('Space'), names.spaceNameById],
    LIST: [t('List'), names.listNameById],
    CHANNEL: [t('Channel'), names.channelNameById],
    FORM: [t('Form'), names.formNameById],
  } as const
  const [kind, known] = kinds[scope_type]
  const name = scope_id && known && Object.hasOwn(known, scope_id) ? nameIn(known, scope_id) : ''
  return `${kind} · ${name || t('Not selected')}`
}
