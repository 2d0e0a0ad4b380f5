import { textIn } from '#common/automations/process/copy.ts'
import type { ProcessPlan, ProcessStep } from '#common/automations/process/processPlan.ts'
import type { Language } from '#common/core/text/language.ts'

/** What still has to be said of a step before anybody can do it. */
export function stepQuestions({ kind, label, email, listId, condition, threshold }: ProcessStep, language: Language) {
  const t = textIn(language)
  return [
    kind !== 'task' && !email && t('Who is it: “{0}”?', label),
    kind === 'task' && !listId && t('In which list: “{0}”?', label),
    condition !== 'always' && (threshold ?? null) === null && t('From which amount on: “{0}”?', label),
  ].filter(question => question !== false)
}

/** The plan without the questions that somebody has answered by changing its steps. */
export function settleQuestions(before: ProcessPlan, after: ProcessPlan): ProcessPlan {
  const all = ({ steps, language = 'en' }: ProcessPlan) => steps.flatMap(step => stepQuestions(step, language))
  const open = all(after)
  const settled = all(before).filter(question => !open.includes(question))
  return { ...after, questions: after.questions.filter(question => !settled.includes(question)) }
}
