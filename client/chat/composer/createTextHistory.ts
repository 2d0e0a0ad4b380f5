const MOST_STEPS = 100
/** After a pause a new step begins. */
const PAUSE_MS = 1000

interface Step<Content> {
  content: Content
  start: number
  end: number
}

/** What somebody has written, step by step, so that they can take it back. Browsers lose count where others change the text. */
export function createTextHistory<Content>(first: Content) {
  let steps: Step<Content>[] = [{ content: first, start: 0, end: 0 }]
  let at = 0
  /** What the last step was, as long as more of the same belongs to it. */
  let last = { kind: '', time: 0 }

  return {
    begin(content: Content, caret: number) {
      steps = [{ content, start: caret, end: caret }]
      at = 0
      last.kind = ''
    },
    /** `kind` tells typing from deleting. An edit without one is a step of its own. */
    add(step: Step<Content>, kind: string, time = Date.now()) {
      const isMore = kind !== '' && kind === last.kind && time - last.time < PAUSE_MS
      steps.length = at + 1
      if (isMore) steps[at] = step
      else steps.push(step)
      if (steps.length > MOST_STEPS) steps.shift()
      at = steps.length - 1
      last = { kind, time }
    },
    /** The person has selected something else. There they are again when they take the next edit back. */
    move(start: number, end: number) {
      const step = steps[at]!
      if (step.start === start && step.end === end) return
      steps[at] = { ...step, start, end }
      last.kind = ''
    },
    step(by: 1 | -1) {
      const step = steps[at + by]
      if (!step) return
      at += by
      last.kind = ''
      return step
    },
  }
}
