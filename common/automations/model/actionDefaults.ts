import { branchActions } from '#common/automations/model/conditionGroups.ts'
import type { AutomationAction } from '#common/automations/model/rule.ts'

type Params = AutomationAction['params']

const isEmpty = (value: unknown) => value === null || value === undefined || value === ''

/** What a step takes where its parameter is missing. What somebody has emptied stays empty, and is asked for. */
const missing: Readonly<Record<string, Params>> = {
  apply_template_to_task: { mode: 'fill' },
  log_task_time: { minutes: 30 },
  set_date_relative: { source: 'today', target: 'due_date', days: 1 },
  assign_people: { source: 'selected', operation: 'replace' },
  link_task: { mode: 'RELATED' },
  wait_hours: { hours: 1 },
  wait_minutes: { minutes: 1 },
  set_start_date_in_days: { days: 1 },
  set_due_date_business_days: { days: 1 },
}

/** What it takes where that is wrong or empty, too. */
function mend(
  type: string,
  { status, priority, days, hours, progress, targetType }: Params,
  usualStatus: string,
): Params {
  const isNumber = (value: unknown) => !isEmpty(value) && Number.isFinite(Number(value))
  const isCount = (value: unknown) => isNumber(value) && Number(value) !== 0
  switch (type) {
    case 'set_status':
      return isEmpty(status) ? { status: usualStatus } : {}
    case 'set_priority':
      return isEmpty(priority) ? { priority: 'Normal' } : {}
    case 'set_due_date_in_days':
    case 'create_reminder':
      return isCount(days) ? {} : { days: 1 }
    case 'set_progress':
      return isNumber(progress) ? {} : { progress: 100 }
    case 'send_reminder_later':
      return isCount(hours) || isCount(days) ? {} : { hours: 1 }
    case 'share_clip_to_target':
      return isEmpty(targetType) ? { targetType: 'task' } : {}
    default:
      return {}
  }
}

/** The steps with all that they do where nobody has said anything else. */
export function withActionDefaults(
  actions: readonly AutomationAction[],
  statusOptions: readonly { value: string; group?: string | null }[] = [],
): AutomationAction[] {
  const finished = statusOptions.find(({ group }) => group === 'done' || group === 'closed')
  const usualStatus = (finished ?? statusOptions[0])?.value ?? 'done'
  return actions.map(action => {
    const { type } = action
    const params: Params = { ...action.params }
    const defaults = Object.hasOwn(missing, type) ? missing[type]! : {}
    for (const [name, value] of Object.entries(defaults)) params[name] ??= value
    Object.assign(params, mend(type, params, usualStatus))
    if (type === 'branch')
      for (const path of ['then', 'otherwise'] as const)
        params[path] = withActionDefaults(branchActions(action, path), statusOptions)
    return { ...action, params }
  })
}
