interface PlanChange {
  task_id: string
  is_planned: boolean
}

/** The tasks of a plan after one was added at its end, or taken out. The same change again changes nothing. */
export const changePlan = (task_ids: readonly string[], { task_id, is_planned }: PlanChange) =>
  is_planned ? [...new Set([...task_ids, task_id])] : task_ids.filter(id => id !== task_id)
