import './Trial.css'
import { draftOf } from '#client/automations/editor/ruleDraft.ts'
import { useRuleEditing } from '#client/automations/editor/RuleEditingContext.ts'
import { SampleEventTrial } from '#client/automations/trial/SampleEventTrial.tsx'
import { SampleTaskBoard } from '#client/automations/trial/SampleTaskBoard.tsx'
import { TaskTrial } from '#client/automations/trial/TaskTrial.tsx'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { starterRuleFromTemplate } from '#common/automations/catalogue/ruleTemplates.ts'
import { triggerTaskContext } from '#common/automations/catalogue/triggers.ts'
import type { TriedRule } from '#common/automations/trial/functions.ts'

interface RuleTrialProps {
  rule: TriedRule
  /** Nothing is missing in it. */
  isReady: boolean
  /** The task with which somebody has begun. */
  sampleTask?: { id: string; title?: string }
}

/** Tries a rule while it is written: on tasks where it hears of tasks, and otherwise on an event. Nothing happens. */
export function RuleTrial({ rule, isReady, sampleTask }: RuleTrialProps) {
  const { language } = useLanguage()
  const editing = useRuleEditing()
  const { eventType } = rule.trigger_json
  if (eventType && !triggerTaskContext(eventType))
    return <SampleEventTrial key={eventType} rule={rule} editing={editing} isReady={isReady} />
  const loadExample = () => editing.change(draftOf(starterRuleFromTemplate(language), editing.draft))
  return (
    <>
      <SampleTaskBoard
        rule={rule}
        editing={editing}
        isReady={isReady}
        onExample={eventType ? undefined : loadExample}
      />
      <TaskTrial rule={rule} editing={editing} isReady={isReady} sampleTask={sampleTask} />
    </>
  )
}
