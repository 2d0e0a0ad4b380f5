import type { AssistantRun } from '#common/assistant/runs.ts'

/** One thing that somebody has said to the assistant. */
export interface Utterance {
  text: string
  isComplete: boolean
  /** Ends with the final text, which is empty if there was none. */
  ready: Promise<string>
  /** All that the model calls for the same words share one run, and one spoken answer. */
  run?: Promise<AssistantRun>
  responseRequested?: boolean
}

/** Knows which words of the person a voice model answers to: it calls for help before these are written down. */
export function createUtteranceTracker() {
  const byItem = new Map<string, Utterance>()
  const byResponse = new Map<string, Utterance>()
  const endings = new Map<Utterance, (text: string) => void>()
  let current: Utterance | undefined

  function finish(utterance: Utterance | undefined, text: string) {
    if (!utterance) return
    Object.assign(utterance, { text, isComplete: true })
    endings.get(utterance)?.(text)
    endings.delete(utterance)
  }

  return {
    start(itemId = '') {
      let end = (_text: string) => {}
      const ready = new Promise<string>(resolve => (end = resolve))
      current = { text: '', isComplete: false, ready }
      endings.set(current, end)
      if (itemId) byItem.set(itemId, current)
    },
    complete: (itemId = '', text = '') => finish(itemId ? byItem.get(itemId) : current, text),
    bindResponse(responseId = '') {
      if (responseId && current) byResponse.set(responseId, current)
    },
    forResponse: (responseId = '') => byResponse.get(responseId) ?? current,
    /** Nobody waits any longer. */
    reset() {
      for (const end of endings.values()) end('')
      endings.clear()
      byItem.clear()
      byResponse.clear()
      current = undefined
    },
  }
}
