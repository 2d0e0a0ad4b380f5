import { listAutomationRules } from '#client/automations/overview/data.ts'
import { useAnswer } from '#client/core/data/useAnswer.ts'

const kinds = new Set(['AutomationRule', 'AutomationRun', 'AutomationPack'])

/** What the server says about rules and their runs, kept up to date. `read` stays the one that the screen has begun with. */
export const useAutomationAnswer = <Answer>(read: () => Promise<Answer>) =>
  useAnswer(read, ({ entity }) => kinds.has(entity))

/** All rules that the person looks after. */
export const useAutomations = () => useAutomationAnswer(() => listAutomationRules({ __fresh: true }))
