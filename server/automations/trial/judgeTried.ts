import type { Budget } from '#common/automations/model/openBudget.ts'
import { judgeWithin } from '#server/automations/shared/judgeWithin.ts'
import type { Reading } from '#server/core/feature.ts'

/** Judges a rule that nobody has stored yet. */
export const judgeTried = <Result>({ caller: { workspace } }: Reading, judge: (budget: Budget) => Result) =>
  judgeWithin(workspace, `tried in ${workspace}`, judge)
