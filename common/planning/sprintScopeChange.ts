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
type State = Record<PlanningEvent['field'], unknown>

function stateAt(row: PlanningRow, instant: string): State {
  const state: State = {
    exists: !row.isGone,
    list_id: row.list_id,
    status: row.completed,
    sprint_id: row.sprint_id,
    sprint_backlog: row.backlog,
    story_points: row.points,
    parent_task_id: row.parent_task_id,
  }
  for (const { at, field, from } of row.events.toReversed()) if (at > instant) state[field] = from
  return { ...state, exists: state.exists && row.created <= instant }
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

export interface ScopeWindow {
  /** Without a list or a cycle all tasks are meant. */
  list: string | null
  from: string
  to: string
  cycle?: PlanningCycle | null
}

const endOf = ({ to, cycle }: ScopeWindow) => (cycle?.closed_at && cycle.closed_at < to ? cycle.closed_at : to)

/** What was finished first, and called off only later, was completed until then. */
const wasCalledOff = ({ called_off_at }: PlanningRow, instant: string) =>
  called_off_at !== undefined && called_off_at <= instant

/** How a task stood when the window began, and after each step since. */
function statesOf(row: PlanningRow, window: ScopeWindow) {
  const { list, from, to, cycle } = window
  const closed = cycle?.closed_at
  const end = endOf(window)
  // The server has noted what lay in the sprint of a list when it opened and when it closed. Nothing else did.
  const noted = (boundary: 'open' | 'close', state: State): State => {
    const note = row.boundaries.find(each => each.cycle === cycle!.id && each.boundary === boundary)
    if (!note) return { ...state, sprint_backlog: true }
    const { completed, points: story_points } = note
    const status = completed || (boundary === 'close' && wasCalledOff(row, end))
    return { ...state, exists: true, list_id: list, sprint_backlog: false, status, story_points }
  }
  const steps = stepsOf(row, from, end, cycle)
  let state = stateAt(row, from)
  if (cycle && cycle.kind !== 'scrum') {
    state = noted('open', state)
    if (closed && closed <= to) steps.push({ at: closed, apply: last => noted('close', last) })
  }
  return [{ at: from, state }, ...steps.map(({ at, apply }) => ({ at, state: (state = apply(state)) }))]
}

/** Says whether a task in some state is part of what is looked at. */
const scopeTest =
  ({ list, cycle }: ScopeWindow) =>
  ({ exists, list_id, sprint_id, sprint_backlog, parent_task_id }: State) => {
    // A sprint holds tasks: a subtask goes where its task does, and is planned with it.
    if (!exists || (cycle && parent_task_id)) return false
    if (cycle?.kind === 'scrum') return sprint_id === cycle.id
    return !list || (list_id === list && !sprint_backlog)
  }

/** How what a sprint holds has changed in a window of time, whatever has become of its tasks since. */
export function sprintScopeChange(rows: readonly PlanningRow[], window: ScopeWindow): ScopeChange {
  const isIn = scopeTest(window)
  const end = endOf(window)
  const change: ScopeChange = { committed: [], added: [], removed: [], completed: [], remaining: [], changes: [] }
  for (const row of rows) {
    const [first, ...steps] = statesOf(row, window)
    let { state } = first!
    const points = ({ story_points }: State) => story_points as number | null
    const entry = (state: State) => ({ id: row.id, title: row.title, points: points(state) })

    // What was done before is no work of this sprint.
    let isPart = isIn(state) && !state.status
    let wasPart = isPart
    if (isPart) change.committed.push(entry(state))
    for (const { at, state: next } of steps) {
      const willBe = isIn(next) && (wasPart || !next.status)
      if (isPart && !willBe) change.removed.push(entry(state))
      else if (!isPart && willBe) change.added.push(entry(next))
      else if (isPart && points(state) !== points(next))
        change.changes.push({ ...entry(next), at, before: points(state) })
      isPart = willBe
      wasPart ||= isPart
      state = next
    }
    if (isPart) change[state.status && !wasCalledOff(row, end) ? 'completed' : 'remaining'].push(entry(state))
  }
  return change
}

/** How many tasks and points were left to do at each of these instants, which stand in the order of time. */
export function leftAt(rows: readonly PlanningRow[], window: ScopeWindow, instants: readonly string[]) {
  const isIn = scopeTest(window)
  const left = instants.map(() => ({ tasks: 0, points: 0 }))
  for (const row of rows) {
    const states = statesOf(row, window)
    let at = 0
    for (const [index, instant] of instants.entries()) {
      while (states[at + 1] && states[at + 1]!.at <= instant) at++
      const { state } = states[at]!
      if (!isIn(state) || state.status) continue
      left[index]!.tasks++
      left[index]!.points += Number(state.story_points ?? 0)
    }
  }
  return left
}
