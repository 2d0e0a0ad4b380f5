import {
  branchActions,
  branchConditions,
  hasWays,
  isConditionGroup,
} from '#common/automations/model/conditionGroups.ts'
import type { ActionPath, AutomationAction } from '#common/automations/model/rule.ts'
import { textIn } from '#common/automations/process/copy.ts'
import {
  isDecisionMet,
  type ProcessDecision,
  processDecisionFromConditions,
} from '#common/automations/process/processDecision.ts'
import type { NodeKind } from '#common/automations/process/processPlan.ts'
import { describeAutomationAction } from '#common/automations/sentences/describeAutomationAction.ts'
import { describeAutomationCondition } from '#common/automations/sentences/describeAutomationCondition.ts'
import type { AutomationNameMaps } from '#common/automations/sentences/nameMaps.ts'
import type { Language } from '#common/core/text/language.ts'
import { formatNumber } from '#common/core/text/numbers.ts'

export type Choice = 'yes' | 'no' | 'approve' | 'reject'
export type Side = 'NORTH' | 'SOUTH' | 'WEST' | 'EAST'

export interface ProcessNode {
  id: string
  kind: NodeKind
  label: string
  /** Who does it, or where. */
  detail: string
  lines: string[]
  /** The same below them. */
  detailLines: string[]
  width: number
  height: number
  /** The start, and the form with which it all begins. */
  entry?: true
  terminal?: 'rejected'
  amount?: ProcessDecision | null
  /** Of the step of the rule to which it belongs. */
  stepIndex?: number
  actionPath?: ActionPath
}

export interface ProcessEdge {
  id: string
  from: string
  to: string
  choice?: Choice
  label: string
  side: Side
}

export interface ProcessGraph {
  nodes: ProcessNode[]
  edges: ProcessEdge[]
}

/** How wide a text is. */
export type Measure = (text: string) => number

const LINE_HEIGHT = 20

/** Breaks a text where it gets too wide, and long words wherever they do. */
export function wrapText(text: string, most: number, measure: Measure) {
  const lines: string[] = []
  let line = ''
  for (const word of text.split(/\s+/).filter(Boolean)) {
    const longer = line ? `${line} ${word}` : word
    if (measure(longer) <= most) {
      line = longer
      continue
    }
    if (line) lines.push(line)
    line = ''
    for (const letter of word) {
      if (line && measure(line + letter) > most) {
        lines.push(line)
        line = ''
      }
      line += letter
    }
  }
  return line ? [...lines, line] : lines
}

const isDiamond = (kind: NodeKind) => kind === 'decision' || kind === 'approval'

function sizeOf(kind: NodeKind, lines: string[], measure: Measure) {
  if (kind === 'join') return { width: 8, height: 8 }
  const wide = Math.max(1, ...lines.map(measure))
  const high = LINE_HEIGHT * Math.max(1, lines.length)
  if (isDiamond(kind))
    return { width: Math.max(160, Math.ceil(2 * wide + 32)), height: Math.max(84, Math.ceil(2 * high + 30)) }
  return { width: Math.max(kind === 'terminal' ? 94 : 150, Math.ceil(wide + 48)), height: Math.max(42, high + 24) }
}

interface Context {
  language: Language
  measure: Measure
  amountLabel?: string
  entryTitle?: string
  /** With what it begins, where that is no form. */
  begin?: string
  lists: readonly { id: string; name?: string | null }[]
  names?: AutomationNameMaps
  /** What people are called, by their e-mail addresses. */
  people?: Readonly<Record<string, string>>
}

/** Where the way goes on: out of a node, maybe by one of several exits. */
type Exit = Partial<Pick<ProcessEdge, 'choice' | 'label' | 'side'>> & { from: string }

/** A process as shapes and the ways between them, from the steps of its rule. */
export function buildProcessGraph(actions: readonly AutomationAction[], context: Context): ProcessGraph {
  const { language, measure, amountLabel, entryTitle, begin, lists, names, people = {} } = context
  const t = textIn(language)
  const [noSide, rejectSide] = language === 'fa' ? (['WEST', 'EAST'] as const) : (['EAST', 'WEST'] as const)
  const nodes: ProcessNode[] = []
  const edges: ProcessEdge[] = []

  function add(kind: NodeKind, label: string, rest: Partial<ProcessNode> = {}) {
    const { detail = '' } = rest
    const [lines, detailLines] = [label, detail].map(text => wrapText(text, isDiamond(kind) ? 144 : 182, measure))
    const size = sizeOf(kind, [...lines!, ...detailLines!], measure)
    const node = {
      id: `n${nodes.length}`,
      kind,
      label,
      lines: lines!,
      detailLines: detailLines!,
      ...size,
      ...rest,
      detail,
    }
    nodes.push(node)
    return node.id
  }
  function connect(exits: Exit[], to: string) {
    for (const { from, label = '', choice, side = 'SOUTH' } of exits)
      edges.push({ id: `e${edges.length}`, from, to, label, choice, side })
  }

  function decisionLabel(action: AutomationAction, amount: ProcessDecision | null) {
    if (!amount)
      return describeAutomationCondition(
        branchConditions(action) ?? { operator: 'AND', conditions: [] },
        language,
        names,
      )
    const words = { above: t('above'), below: t('below'), at_least: t('at least'), at_most: t('at most') }
    const { kind, threshold } = amount
    const number = threshold === null ? '…' : formatNumber(threshold, language, { maximumFractionDigits: 12 })
    return [amountLabel || t('Amount'), words[kind], number].join(' ')
  }

  function walk(steps: readonly AutomationAction[], begin: Exit[], path: ActionPath): Exit[] {
    let exits = begin
    for (const [at, action] of steps.entries()) {
      const { type, params } = action
      const actionPath = [...path, at]
      const place = { actionPath, stepIndex: actionPath[0] as number }
      const title = typeof params.title === 'string' ? params.title : ''
      const email = typeof params.email === 'string' ? params.email : ''
      const who = people[email] || email

      if (hasWays(type)) {
        const group = branchConditions(action)
        const amount = isConditionGroup(group) ? processDecisionFromConditions(group) : null
        const label = type === 'branch' ? decisionLabel(action, amount) : t('Done in time?')
        const decision = add('decision', label, { ...place, amount })
        connect(exits, decision)
        const ends = [
          ...walk(
            branchActions(action, 'then'),
            [{ from: decision, label: t('Yes'), choice: 'yes' }],
            [...actionPath, 'then'],
          ),
          ...walk(
            branchActions(action, 'otherwise'),
            [{ from: decision, label: t('No'), choice: 'no', side: noSide }],
            [...actionPath, 'otherwise'],
          ),
        ]
        const join = add('join', '')
        connect(ends, join)
        exits = [{ from: join }]
      } else if (type === 'request_approval') {
        const approval = add('approval', title || t('Approval'), { ...place, detail: who })
        connect(exits, approval)
        const rejected = add('terminal', t('Rejected'), { terminal: 'rejected' })
        connect([{ from: approval, label: t('Reject'), choice: 'reject', side: rejectSide }], rejected)
        exits = [{ from: approval, label: t('Approve'), choice: 'approve' }]
      } else {
        const kind = type === 'request_form_response' ? 'form' : 'action'
        const list = lists.find(({ id }) => id === params.listId)?.name ?? ''
        const node = add(
          kind,
          action.presentation?.name || title || describeAutomationAction(action, language, undefined, names),
          {
            ...place,
            detail: who || list,
          },
        )
        connect(exits, node)
        exits = [{ from: node }]
      }
    }
    return exits
  }

  if (begin) {
    connect(walk(actions, [{ from: add('terminal', begin, { entry: true }) }], []), add('terminal', t('Completed')))
    return { nodes, edges }
  }
  const start = add('terminal', t('Start'), { entry: true })
  const form = add('form', entryTitle || t('Submit form'), { entry: true })
  connect([{ from: start }], form)
  connect(walk(actions, [{ from: form }], []), add('terminal', t('Completed')))
  return { nodes, edges }
}

/** The shapes and ways that a process passes with an amount. `choices` says what those who approve decide. */
export function traceProcess(
  { nodes, edges }: ProcessGraph,
  amount: number | null,
  choices: Readonly<Record<string, Choice>> = {},
): ReadonlySet<string> {
  const passed = new Set<string>()
  let node = nodes[0]
  while (node && !passed.has(node.id)) {
    passed.add(node.id)
    const { id, kind, amount: decision } = node
    let choice: Choice | undefined
    if (kind === 'approval') choice = choices[id] ?? 'approve'
    if (kind === 'decision') {
      if (!decision || decision.threshold === null || amount === null) break
      choice = isDecisionMet(decision, amount) ? 'yes' : 'no'
    }
    const edge = edges.find(edge => edge.from === id && (!edge.choice || edge.choice === choice))
    if (!edge) break
    passed.add(edge.id)
    node = nodes.find(({ id }) => id === edge.to)
  }
  return passed
}
