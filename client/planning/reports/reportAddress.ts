import { createContext, useContext, useMemo } from 'react'
import { useSearchParams } from 'react-router'
import type { Day } from '#common/core/days.ts'
import {
  PLANNING_GROUPS,
  PLANNING_QUERY_KEYS,
  PLANNING_VIEWS,
  type PlanningQuery,
} from '#common/planning/planningQuery.ts'
import type { ReportScope, WorkRelation } from '#common/planning/planningReport.ts'
import { WORK_REPORT_STATUSES, type WorkReportStatus } from '#common/planning/workReport.ts'
import { validDate } from '#common/sprints/scrumRules.ts'

const SCOPES = ['workspace', 'team', 'member', 'space', 'list'] as const

/** What a report is about, and what of it is shown. */
export interface ReportQuestion {
  scope: ReportScope
  relation: WorkRelation
  include_subtasks: boolean
  isPlanning: boolean
  status: WorkReportStatus
  /** A list, or "" for all. */
  project: string
  search: string
  /** Only what is due on this day, or "". */
  due_day: Day
  /** How many open tasks a person should have at most, or 0. */
  target: number
  query: PlanningQuery
}

const oneOf = <Value extends string>(values: readonly Value[], value: unknown) => values.find(each => each === value)
const readDay = (value: string) => (validDate(value) ? value.slice(0, 10) : undefined)

/** Parameters that are more than words. Others may have written them, or cut them off. */
const readers: { [Key in keyof PlanningQuery]?: (value: string) => PlanningQuery[Key] } = {
  view: value => oneOf(PLANNING_VIEWS, value),
  from: readDay,
  to: readDay,
  group: value => oneOf(PLANNING_GROUPS, value),
  unit: value => oneOf(['tasks', 'points', 'hours'], value),
  bucket: value => oneOf(['day', 'week', 'month'], value),
  threshold: value => (/^\d{1,3}$/.test(value) ? Number(value) : undefined),
}

function readScope(address: URLSearchParams): ReportScope {
  const subject = address.get('subject')
  const kind = oneOf(SCOPES, address.get('report_scope')) ?? (subject ? 'member' : undefined)
  const scope_id = address.get('report_id') || subject
  if (kind === 'workspace') return { kind }
  if (!kind || !scope_id) return { kind: 'default' }
  if (kind !== 'member') return { kind, scope_id }
  const compare_email = address.get('compare') || undefined
  return { kind, scope_id, member_email: scope_id, compare_email }
}

/** Reads the address of a report, whoever has written it. */
export function readReportAddress(address: URLSearchParams): ReportQuestion {
  // A folder is no scope: its report is that of a place.
  const folder = address.get('report_scope') === 'folder' && address.get('report_id')
  const asked = PLANNING_QUERY_KEYS.flatMap(key => {
    const text = address.get(`p_${key}`) || (key === 'location' && folder ? `folder:${folder}` : '')
    const value = text && (readers[key]?.(text) ?? (key in readers ? undefined : text))
    return value ? [[key, value]] : []
  })
  return {
    scope: readScope(address),
    relation: address.get('relation') === 'owned' ? 'owned' : 'assigned',
    include_subtasks: address.get('subtasks') !== '0',
    isPlanning: address.get('planning') === '1' || !!folder,
    status: oneOf(WORK_REPORT_STATUSES, address.get('status')) ?? 'open',
    project: address.get('project') ?? '',
    search: address.get('search') ?? '',
    due_day: readDay(address.get('due') ?? '') ?? '',
    target: /^\d{1,3}$/.test(address.get('target') ?? '') ? Number(address.get('target')) : 0,
    query: { view: 'health', ...Object.fromEntries(asked) },
  }
}

/** Parameters of the address, without a value for those that go. */
export type AddressPatch = Readonly<Record<string, string | number | null | undefined>>

/** What changes with each letter is no step to which somebody wants to go back. */
const typed = ['search', 'p_search', 'target']

type Address = [
  URLSearchParams,
  (change: (before: URLSearchParams) => URLSearchParams, options?: { replace?: boolean }) => void,
]

/** Takes the place of the page's address where somebody puts a report together for later. */
export const ReportAddress = createContext<Address | null>(null)

/** What the address of the page asks, and how to ask something else. */
export function useReportAddress() {
  const ofPage: Address = useSearchParams()
  const [address, setAddress] = useContext(ReportAddress) ?? ofPage
  const question = useMemo(() => readReportAddress(address), [address])
  function change(patch: AddressPatch) {
    const changed = Object.entries(patch).filter(([name, value]) => String(value ?? '') !== (address.get(name) ?? ''))
    if (!changed.length) return
    setAddress(
      before => {
        for (const [name, value] of changed)
          if (value === '' || value === null || value === undefined) before.delete(name)
          else before.set(name, String(value))
        return before
      },
      { replace: changed.every(([name]) => typed.includes(name)) },
    )
  }
  return { ...question, change }
}
