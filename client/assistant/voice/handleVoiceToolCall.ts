/*
 * Answers the tool calls of a voice model with the work of the assistant. A call is matched to the
 * utterance behind it, waits for the written words, and has them run as an instruction. The result
 * goes back as a function output with guidance on how to speak it, followed by one request for a
 * spoken answer. Calls for the same utterance share its run and that request, both noted on the
 * utterance itself. The channel is checked again after each wait, since the conversation may have
 * ended meanwhile.
 */
import type { Utterance } from '#client/assistant/voice/createUtteranceTracker.ts'
import { needsPress } from '#common/assistant/actionCategories.ts'
import type { AssistantProposal, AssistantRun } from '#common/assistant/runs.ts'

const TOOLS = ['ask_orlek', 'confirm_orlek_action']
/**
 * How long a call waits for the transcript before the words count as unheard.
 */
const PATIENCE_MS = 5_000

const TASK_PRONUNCIATION_NOTE =
  'In Persian speech, pronounce «تَسْک» as one short Iranian-Persian syllable /tæsk/, with the vowel in «دَست». Never say English “task”, “tesk”, «تِسک», or «تاسک».'
const GUIDANCE = {
  press:
    'Read proposal_review completely and faithfully, including every exact value, then say this must be confirmed with the on-screen button.',
  answer:
    'Read the answer faithfully once. If proposal_review is present, read it completely, including every exact text, target, title, date, time, participant, assignee, status, priority, and field value, then ask for confirmation of that NEW proposal only. A confirmed_proposal_id is already complete; never ask to confirm it again. The complete utterance, including any follow-up request, has already been processed. Do not call another tool for this same utterance. Do not narrate progress.',
  stored:
    'Explain the stored proposal status and answer naturally in the user’s language. Preserve the completed actions, distinguish any remaining actions, and never claim the whole batch completed or ask to confirm this same proposal again. Do not retry until a new user turn.',
  unheard:
    'The user transcript was not available. Ask them briefly to repeat what they said. Do not say the action cannot be accepted. Do not retry tools until a new user turn.',
  failed:
    'Briefly explain that this request could not be processed. Do not retry the tool or repeat a failure announcement until the user speaks again. Do not expose technical error details.',
}

/** A model of voices reads the English word, and a bare «تسک», in ways that nobody in Tehran would. */
export const withPersianTaskWord = (text: string) =>
  /[؀-ۿ]/.test(text)
    ? text
        .replace(/\btasks\b/gi, 'تَسْک‌ها')
        .replace(/\btask\b/gi, 'تَسْک')
        .replace(/ت(?<!\p{L}\p{M}*ت)َ?سْ?ک(?!\p{M}*\p{L})/gu, 'تَسْک') // not in «تسکین»
    : text

/** What a voice model asks of the assistant. Two kinds of events can tell of the same call. */
export interface VoiceCall {
  call_id?: string
  name?: string
  arguments?: string
  response_id?: string
  item?: Omit<VoiceCall, 'item' | 'response_id'>
}

/** The conversation in which it asks. */
export interface VoiceLine {
  isOpen: () => boolean
  send: (event: object) => void
  think: () => void
  requestResponse: () => void
  utteranceOf: (responseId?: string) => Utterance | undefined
  run: (instruction: string) => Promise<AssistantRun>
  answeredCalls: Set<string>
}

/**
 * Gives empty text for broken JSON or an instruction that is not a string, so the caller can fall
 * back.
 */
function readInstruction(text = '') {
  try {
    const { instruction } = JSON.parse(text) as { instruction?: unknown }
    return typeof instruction === 'string' ? instruction.trim() : ''
  } catch {
    return ''
  }
}

function outputOf({ result, proposal, confirmed_proposal, memory_changes = [] }: AssistantRun) {
  const answer = withPersianTaskWord(result.answer)
  // A confirmed proposal that did not complete is told by its status alone. Without review or ids
  // the model has nothing to offer for confirmation again.
  if (confirmed_proposal && confirmed_proposal.status !== 'COMPLETED')
    return { answer, proposal_status: confirmed_proposal.status, guidance: GUIDANCE.stored }
  // One action that needs a press is enough to send the whole proposal to the button.
  const byTouch = !!proposal?.actions.some(needsPress)
  // The person agrees to what they hear, so they hear all of it.
  const review = proposal && [answer, ...proposal.actions.map(({ title }) => withPersianTaskWord(title))].join('\n')
  return {
    answer,
    proposal_review: review ?? null,
    proposal_id: proposal?.id ?? null,
    confirmed_proposal_id: confirmed_proposal?.id ?? null,
    completed: !!confirmed_proposal,
    requires_confirmation: !!proposal,
    requires_touch_confirmation: byTouch,
    memory_changes,
    speech_pronunciation: TASK_PRONUNCIATION_NOTE,
    guidance: byTouch ? GUIDANCE.press : GUIDANCE.answer,
  }
}

class Unheard extends Error {}

/** Lets the assistant work on what the person has said, not on what the model makes of it, and gives the model the answer. */
export async function handleVoiceToolCall(event: VoiceCall, line: VoiceLine) {
  // One kind of event has the fields at the top, the other inside item; where both have one, the
  // top wins.
  const { call_id: id, name, arguments: input } = { ...event.item, ...event }
  // A call without a name is left before its id is noted, so the other event can still bring it.
  if (!id || !name || !TOOLS.includes(name) || line.answeredCalls.has(id)) return
  line.answeredCalls.add(id)
  line.think()
  if (!line.isOpen()) return
  const utterance = line.utteranceOf(event.response_id)

  function answer(output: object) {
    line.send({
      type: 'conversation.item.create',
      item: { type: 'function_call_output', call_id: id, output: JSON.stringify(output) },
    })
    // With two calls for one sentence both outputs are sent, but only the first asks the model to
    // speak.
    if (utterance?.responseRequested) return
    if (utterance) utterance.responseRequested = true
    line.requestResponse()
  }

  try {
    const text = utterance ? await waitForUtterance(utterance) : ''
    if (!line.isOpen()) return
    // With an utterance, its words are required. Without one, the model's own instruction will do
    // for a question, but never for a confirmation.
    if (!text && (utterance || name === 'confirm_orlek_action')) throw new Unheard()
    // There is no await between reading and storing the run, so two calls that wake together
    // cannot start the work twice. A failed run is shared as well and not tried again.
    const run = utterance?.run ?? line.run(text || readInstruction(input) || 'Help with the current work context.')
    if (utterance) utterance.run = run
    const result = await run
    if (line.isOpen()) answer(outputOf(result))
  } catch (error) {
    if (!line.isOpen()) return
    const isUnheard = error instanceof Unheard
    answer({
      error_code: isUnheard ? 'ririda_transcript_unavailable' : 'ririda_tool_temporarily_unavailable',
      guidance: isUnheard ? GUIDANCE.unheard : GUIDANCE.failed,
    })
  }
}

/**
 * Gives empty text when the patience runs out first, which the caller treats as unheard.
 */
const waitForUtterance = ({ isComplete, text, ready }: Utterance) =>
  isComplete ? text : Promise.race([ready, new Promise<string>(resolve => setTimeout(() => resolve(''), PATIENCE_MS))])

/** Tells the model what became of a proposal that the person has confirmed on screen. */
export function describeConfirmation({ id, status, executionResult }: AssistantProposal) {
  // Stays empty when there is no execution result, so the model is told of no completed action.
  const completed_actions = executionResult?.completed.map(({ title }) => title) ?? []
  const result = JSON.stringify({ proposal_id: id, status, completed_actions })
  const how =
    status === 'COMPLETED'
      ? 'This action is already complete. Do not confirm it again, retry it, or report a confirmation failure.'
      : 'Use this actual status. Do not claim completion, retry this proposal, or repeat a failure announcement.'
  return `The user confirmed the on-screen card. Server result: ${result}. ${how} Continue with the user's next request.`
}
