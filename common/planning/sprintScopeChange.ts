import type { PlanningCycle, PlanningEvent, PlanningRow } from '#common/planning/planningData.ts'

export interface ScopeEntry {
  id: string
  title: string
  points: number | null
}

/** What a sprint began with, what came and went, and what became of it. */
export interface ScopeChange {
  committed: ScopeEntry[]
  added: ScopeEntry[]
  removed: ScopeEntry[]
  completed: ScopeEntry[]
  remaining: ScopeEntry[]
  /** Tasks whose points changed meanwhile. */
  changes: (ScopeEntry & { at: string; before: number | null })[]
}

/** A task as it stood at some moment: the fields of its events, and whether it was there. */
type State = Record<PlanningEvent['field'], unknown> & { exists: boolean }

function stateAt(row: PlanningRow, instant: string): State {
  const state: State = {
    exists: row.created <= instant,
    list_id: row.list_id,
    status: row.completed,
    sprint_id: row.sprint_id,
    sprint_backlog: row.backlog,
    story_points: row.points,
    parent_task_id: row.parent_task_id,
  }
  for (const { at, field, from } of row.events.toReversed()) if (at > instant) state[field] = from
  return state
}

interface Step {
  at: string
  /** What is different from then on. */
  apply: (state: State) => State
}

/** All that happens to a task in the window, in the order of time. */
function stepsOf(row: PlanningRow, from: string, to: string, cycle?: PlanningCycle | null): Step[] {
  const isInside = (at: string) => at > from && at <= to
  const steps: Step[] = isInside(row.created) ? [{ at: row.created, apply: () => stateAt(row, row.created) }] : []
  // What was changed at once is one step.
  const changes = new Map<string, Partial<State>>()
  for (const { at, field, to: value } of row.events)
    if (isInside(at)) changes.set(at, { ...changes.get(at), [field]: value })
  for (const [at, change] of changes) {
    // Who comes into the list of a sprint is planned in it, unless that was decided otherwise.
    const comes = cycle?.list && change.list_id === cycle.list && !('sprint_backlog' in change)
    const planned = comes ? { sprint_backlog: stateAt(row, at).sprint_backlog } : {}
    steps.push({ at, apply: state => ({ ...state, ...change, ...planned }) })
  }
  return steps
}

/**
 * How what a sprint holds has changed between two instants, whatever has become of its tasks since. Without a cycle these are
 * any two instants of a list, or with no list of all tasks.
 */
export function sprintScopeChange(
  rows: readonly PlanningRow[],
  list: string | null,
  from: string,
  to: string,
  cycle?: PlanningCycle | null,
): ScopeChange {
  const isScrum = cycle?.kind === 'scrum'
  const closed = cycle?.closed_at
  const end = closed && closed < to ? closed : to
  const isIn = ({ exists, ...state }: State) => {
    if (!exists) return false
    if (isScrum) return state.sprint_id === cycle.id && !state.parent_task_id
    return !list || (state.list_id === list && !state.sprint_backlog)
  }

  const change: ScopeChange = { committed: [], added: [], removed: [], completed: [], remaining: [], changes: [] }
  for (const row of rows) {
    const entry = (state: State) => ({
      id: row.id,
      title: row.title,
      points: isScrum ? Number(state.story_points ?? 0) : (state.story_points as number | null),
    })
    // The server has noted what lay in the sprint of a list when it opened and when it closed. Nothing else did.
    const noted = (boundary: 'open' | 'close', state: State): State => {
      const note = row.boundaries.find(each => each.cycle === cycle!.id && each.boundary === boundary)
      if (!note) return { ...state, sprint_backlog: true }
      const { completed: status, points: story_points } = note
      return { ...state, exists: true, list_id: list, sprint_backlog: false, status, story_points }
    }
    const steps = stepsOf(row, from, end, cycle)
    let state = stateAt(row, from)
    if (cycle && !isScrum) {
      state = noted('open', state)
      if (closed && closed <= to) steps.push({ at: closed, apply: last => noted('close', last) })
    }

    // What was done before is no work of this sprint.
    let wasOpen = isIn(state) && !state.status
    if (wasOpen) change.committed.push(entry(state))
    for (const { at, apply } of steps) {
      const next = apply(state)
      const [before, after] = [isIn(state), isIn(next)]
      if (before && !after) change.removed.push(entry(state))
      else if (!before && after && !next.status) change.added.push(entry(next))
      else if (before && after && (state.story_points ?? null) !== (next.story_points ?? null))
        change.changes.push({
          ...entry(next),
          at,
          before: state.story_points as number | null,
        })
      if (after && !next.status) wasOpen = true
      state = next
    }
    if (!isIn(state)) continue
    if (!state.status) change.remaining.push(entry(state))
    else if (wasOpen) change.completed.push(entry(state))
  }
  return change
}
