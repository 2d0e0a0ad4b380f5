import { useMemo } from 'react'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { branchConditions, flattenActions, flattenConditions } from '#common/automations/model/conditionGroups.ts'
import type { AutomationRuleItem } from '#common/automations/overview/functions.ts'
import { LEAD_STATUSES, TICKET_STATUSES } from '#common/crm/records/recordLabels.ts'

const all = { limit: 200 } as const
const statuses: readonly unknown[] = [...LEAD_STATUSES, ...TICKET_STATUSES]

/** The stages and queues that a rule names, also in its decisions. */
export function stagesAndQueuesOf({ trigger_json, conditions_json, actions_json }: AutomationRuleItem) {
  const steps = flattenActions(actions_json)
  const { stageId, queueId } = trigger_json.filtersJson
  const states = steps.flatMap(({ type, params }) => (type === 'change_record_state' ? params.state : []))
  const compared = [conditions_json, ...steps.map(branchConditions)]
    .flatMap(flattenConditions)
    .flatMap(({ field, value }) => (/\.(stage|queue)_id$/.test(field) ? value : []))
  return [stageId, queueId, ...compared, ...states.filter(state => !statuses.includes(state))].filter(Boolean)
}

/** The rules that name a stage or a queue which nobody uses any more: they wait for what can not happen. */
export function useOutdatedRules(workspaceId: string, rules: readonly AutomationRuleItem[]): ReadonlySet<string> {
  const search = useWorkspaceAccess().canAccessApp('crm') ? all : null
  const pipelines = useRecords('CrmPipeline', search, { workspaceId })
  const queues = useRecords('CrmQueue', search, { workspaceId })
  const isKnown = !!search && ![pipelines, queues].some(({ isLoading, error }) => isLoading || error)
  return useMemo(() => {
    const inUse = [
      ...pipelines.records.flatMap(({ archived, stages }) => (archived ? [] : stages)),
      ...queues.records.filter(({ archived }) => !archived),
    ]
    const used = new Set<unknown>(inUse.map(({ id }) => id))
    const isOutdated = (rule: AutomationRuleItem) => stagesAndQueuesOf(rule).some(id => !used.has(id))
    return new Set(isKnown ? rules.filter(isOutdated).map(({ id }) => id) : [])
  }, [isKnown, pipelines.records, queues.records, rules])
}
