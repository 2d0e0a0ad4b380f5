import { useSyncExternalStore } from 'react'
import { runAssistant, stopAssistant } from '#client/assistant/data.ts'
import { createListeners } from '#client/core/createListeners.ts'
import { draftKey, readDraft, writeDraft } from '#client/core/device/drafts.ts'
import { registerAccountCleanup } from '#client/core/session/accountCleanup.ts'
import type { AssistantContext, AssistantProposal, AssistantRun } from '#common/assistant/runs.ts'
import type { Language } from '#common/core/text/language.ts'
import { browserTimeZone } from '#common/core/text/timeZones.ts'

export interface Question {
  id: string
  workspace_id: string
  text: string
  context: AssistantContext
  language: Language
  session_id: string
  surface?: 'text' | 'voice'
}

export interface Asked extends Question {
  answer?: AssistantRun
  problem?: unknown
}

/** Questions of this tab that go on when the panel closes, or that have failed. */
let asked: readonly Asked[] = []
const listeners = createListeners()

function set(next: readonly Asked[]) {
  asked = next
  listeners.tell()
}
const patch = (id: string, change: Partial<Asked>) =>
  set(asked.map(each => (each.id === id ? { ...each, ...change } : each)))

export const useAsked = (session: string) =>
  useSyncExternalStore(listeners.subscribe, () => asked).filter(({ session_id }) => session_id === session)

/** Asks, or asks again: the same question is answered once. `onConfirmed`: the words have confirmed what was proposed before. */
export async function ask(question: Question, onConfirmed: (proposal: AssistantProposal) => unknown) {
  set([...asked.filter(({ id }) => id !== question.id), question])
  const { text: instruction, ...rest } = question
  try {
    const answer = await runAssistant({ ...rest, instruction, time_zone: browserTimeZone() })
    patch(question.id, { answer })
    if (answer.confirmed_proposal) void onConfirmed(answer.confirmed_proposal)
    return answer
  } catch (problem) {
    patch(question.id, { problem })
  }
}

/** Nothing comes of a question any more, if it is not answered yet. */
export async function takeBack(id: string) {
  await stopAssistant({ id })
  set(asked.filter(each => each.id !== id))
}

/** What somebody has written in a workspace and not sent. */
export const draftOf = (workspaceId: string) => draftKey('orlek', workspaceId)

// Whoever reloads the page after a question has failed finds its words where they write.
window.addEventListener('pagehide', () => {
  for (const { workspace_id, text, problem } of asked)
    if (problem && !readDraft(draftOf(workspace_id))) writeDraft(draftOf(workspace_id), text)
})

registerAccountCleanup(() => set([]))
