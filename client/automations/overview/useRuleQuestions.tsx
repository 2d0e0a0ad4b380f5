import { useState } from 'react'
import { ReviewRule } from '#client/automations/overview/ReviewRule.tsx'
import { RunOnTask } from '#client/automations/overview/RunOnTask.tsx'
import { runsOnTask, useRuleActions } from '#client/automations/overview/useRuleActions.ts'
import type { AutomationRuleItem } from '#common/automations/overview/functions.ts'

/** For what has to ask something before it is done. `questions` stands beside the buttons. */
export function useRuleQuestions(rule: AutomationRuleItem) {
  const { run } = useRuleActions()
  const [open, setOpen] = useState<'review' | 'task'>()
  const close = () => setOpen(undefined)
  return {
    review: () => setOpen('review'),
    start: () => (runsOnTask(rule) ? setOpen('task') : void run(rule)),
    questions: (
      <>
        {open === 'review' && <ReviewRule rule={rule} onClose={close} />}
        {open === 'task' && <RunOnTask rule={rule} onClose={close} />}
      </>
    ),
  }
}
