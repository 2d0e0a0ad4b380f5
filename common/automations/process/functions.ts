import type { NodeKind, ProcessPlan } from '#common/automations/process/processPlan.ts'
import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Language } from '#common/core/text/language.ts'

/** Makes a plan of what somebody tells. `guided`: it asks about all that is not said, rather than to guess. */
export const designProcess = read<
  (input: { description: string; language: Language; guided?: boolean }) => {
    plan: ProcessPlan
    /** Who has made it: a model, or plain rules. */
    mode: 'model' | 'words'
  }
>({ isDirect: true })

/** Makes the forms, lists and the rule of a process, all of them or nothing. */
export const publishProcess = change<
  (input: {
    plan: ProcessPlan
    /** Where the responses of its forms lie. */
    formListId: string
    /** Of new lists: where they lie, and what they are called. */
    formSpaceId?: string | null
    formListName?: string
    taskListName?: string
  }) => { rule: RecordOf<'AutomationRule'>; forms: RecordOf<'Form'>[]; lists: RecordOf<'List'>[] }
>({ cooldownMs: 0 })

interface Point {
  x: number
  y: number
}

/** A diagram as it is laid out, in the words of its process. */
export interface PrintedDiagram {
  title: string
  language: Language
  width: number
  height: number
  /** What else belongs to the process, one a line. */
  inventory: string[]
  nodes: (Point & { width: number; height: number; kind: NodeKind; lines: string[]; active: boolean })[]
  edges: { points: Point[]; active: boolean; label?: Point & { text: string } }[]
}

/** Prints a diagram. The file comes as Base64. */
export const exportProcessPdf = change<(input: { diagram: PrintedDiagram }) => { pdf: string }>({ isDirect: true })

/** A process that the caller can begin or looks after, with its forms as far as they see them: the first one begins it. */
export interface PublishedProcess {
  rule: RecordOf<'AutomationRule'>
  forms: RecordOf<'Form'>[]
  /** The caller may change it. */
  canEdit: boolean
  /** The caller decides whether it may begin. */
  canApprove: boolean
  /** Others can fill in the form that begins it, and the caller does not see that. */
  isForOthers?: boolean
}

export const listProcesses = read<(input: object) => { items: PublishedProcess[] }>()
