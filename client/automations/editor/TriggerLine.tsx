import { useState } from 'react'
import { useText } from '#client/automations/editor/copy.ts'
import { actionsFor, placeFor } from '#client/automations/editor/ruleDraft.ts'
import { useRuleEditing } from '#client/automations/editor/RuleEditingContext.ts'
import { TriggerFilters } from '#client/automations/editor/TriggerFilters.tsx'
import { AutomationChoice } from '#client/automations/shared/AutomationChoice.tsx'
import { automationIcons } from '#client/automations/shared/automationIcons.ts'
import { AutomationLocationPicker } from '#client/automations/shared/AutomationLocationPicker.tsx'
import { inSentence } from '#client/automations/shared/inSentence.ts'
import { RuleLine } from '#client/automations/shared/RuleLine.tsx'
import { AutomationScheduleEditor } from '#client/automations/shared/schedule/AutomationScheduleEditor.tsx'
import { ScheduleOutcome } from '#client/automations/shared/schedule/ScheduleOutcome.tsx'
import { useWorkdays } from '#client/automations/shared/schedule/useWorkdays.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { type AutomationEventType, eventOf } from '#common/automations/catalogue/events.ts'
import { automationTokenLabel } from '#common/automations/catalogue/labels.ts'
import { scopeTypesForTrigger } from '#common/automations/catalogue/triggers.ts'
import type { ScopeType } from '#common/automations/model/rule.ts'
import type { AutomationRuleItem } from '#common/automations/overview/functions.ts'
import { previewSchedule } from '#common/automations/schedule.ts'

const usualEvents = ['task.completed', 'task.status_changed', 'task.created', 'task.overdue', 'schedule.due']

/** What sets the rule off, and where. */
export function TriggerLine({ rule }: { rule?: Pick<AutomationRuleItem, 'trigger_json' | 'progress'> | null }) {
  const t = useText()
  const { language } = useLanguage()
  const { draft, change, eventOptions } = useRuleEditing()
  const { trigger, schedule } = draft
  const { eventType } = trigger
  const [now] = useState(() => new Date())
  const works = useWorkdays()
  // Runs count since the first day: with another one they begin anew.
  const isGoingOn = rule?.trigger_json.schedule?.startDate === schedule.startDate
  const progress = isGoingOn ? rule.progress : undefined

  function choose(event: AutomationEventType) {
    if (event === eventType) return
    change({
      trigger: { eventType: event, filtersJson: eventOf(event)?.default ?? {} },
      actions_json: actionsFor(event, draft.actions_json, eventType),
      ...placeFor(event, draft),
    })
  }
  return (
    <>
      <RuleLine lead={t('When')}>
        <AutomationChoice
          look="word"
          label={t('Choose an event')}
          placeholder={t('something happens')}
          icons={automationIcons}
          usual={usualEvents}
          value={eventType}
          options={eventOptions}
          triggerContent={eventType && inSentence(automationTokenLabel(eventType, language), language)}
          onChange={event => choose(event as AutomationEventType)}
        />
        <TriggerFilters />
        <ScopeWords />
      </RuleLine>
      {eventType === 'schedule.due' && (
        <div className="rule-schedule">
          <AutomationScheduleEditor value={schedule} onChange={schedule => change({ schedule })} />
          <ScheduleOutcome schedule={schedule} {...previewSchedule(schedule, now, undefined, works, progress)} />
        </div>
      )}
    </>
  )
}

/** Where it has to happen. */
function ScopeWords() {
  const t = useText()
  const { draft, change, choices } = useRuleEditing()
  const { scope_type, scope_id, trigger } = draft
  const types = scopeTypesForTrigger(trigger.eventType)
  const [asked, setAsked] = useState<ScopeType>()
  if (types.length < 2) return null
  const labels: Record<ScopeType, string> = {
    WORKSPACE: t('the whole workspace'),
    SPACE: t('a space'),
    LIST: t('a list'),
    CHANNEL: t('a channel'),
    FORM: t('a form'),
  }
  const prompts = {
    SPACE: t('Choose a space'),
    LIST: t('Choose a list'),
    CHANNEL: t('Choose a channel'),
    FORM: t('Choose a form'),
  }
  const listen = (scope_id: string | undefined) => change({ scope_id: scope_id ?? null })
  return (
    <span className="rule-pair">
      <span className="rule-join">{t('in')}</span>
      <AutomationChoice
        look="word"
        label={t('Scope')}
        value={scope_type}
        options={types.map(value => ({ value, label: labels[value] }))}
        onChange={type => {
          if (type === scope_type) return
          setAsked(type as ScopeType)
          change({ scope_type: type as ScopeType, scope_id: null })
        }}
      />
      {(scope_type === 'SPACE' || scope_type === 'LIST') && (
        <AutomationLocationPicker
          key={scope_type}
          look="word"
          startsOpen={asked === scope_type}
          kind={scope_type === 'SPACE' ? 'space' : 'list'}
          label={prompts[scope_type]}
          value={scope_id ?? ''}
          workspaceId={choices.workspaceId}
          options={scopeOptions(choices, scope_type).map(({ value, label }) => ({ id: String(value), label }))}
          onSelect={({ spaceId, listId }) => listen(scope_type === 'SPACE' ? spaceId : listId)}
        />
      )}
      {(scope_type === 'CHANNEL' || scope_type === 'FORM') && (
        <AutomationChoice
          look="word"
          label={prompts[scope_type]}
          placeholder={prompts[scope_type]}
          value={scope_id ?? ''}
          options={scopeOptions(choices, scope_type)}
          onChange={listen}
        />
      )}
    </span>
  )
}

/** Among which places a rule can listen. */
const scopeOptions = (choices: ReturnType<typeof useRuleEditing>['choices'], type: ScopeType) => {
  switch (type) {
    case 'SPACE':
      return choices.spaceOptions
    case 'LIST':
      return choices.listOptions
    case 'CHANNEL':
      return choices.channelOptions
    case 'FORM':
      return choices.formOptions
    default:
      return []
  }
}
