import { draftKey, readDraft, writeDraft } from '#client/core/device/drafts.ts'
import { tabStorage } from '#client/core/session/deviceStorage.ts'
import type { ProcessPlan } from '#common/automations/process/processPlan.ts'

/** A process while somebody works it out. It stays in this tab. */
export interface ProcessDraft {
  description: string
  /** What was added to it since, as an answer to the questions of the plan. */
  clarification: string
  /** How the plan came about: `diagram` by hand. */
  mode: string
  /** The person has changed the plan since it was designed. */
  edited?: boolean
  plan: ProcessPlan | null
  /** Where the responses of its forms lie. Empty as long as nobody has chosen. */
  formListId: string
  /** Where new lists are made. */
  formSpaceId?: string
  /** Names this draft, so that it is published once. */
  requestId: string
}

export const newProcessDraft = (): ProcessDraft => ({
  description: '',
  clarification: '',
  mode: '',
  plan: null,
  formListId: '',
  requestId: crypto.randomUUID(),
})

const keyOf = (workspaceId: string) => draftKey('process', workspaceId)

export function readProcessDraft(workspaceId: string): ProcessDraft {
  try {
    const stored = JSON.parse(readDraft(keyOf(workspaceId), tabStorage)) as Partial<ProcessDraft> | null
    if (stored?.requestId && typeof stored.description === 'string') return { ...newProcessDraft(), ...stored }
  } catch {
    // There is none.
  }
  return newProcessDraft()
}

export const storeProcessDraft = (workspaceId: string, draft: ProcessDraft) =>
  writeDraft(keyOf(workspaceId), JSON.stringify(draft), tabStorage)
