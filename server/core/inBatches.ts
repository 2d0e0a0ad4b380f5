import { setTimeout as pause } from 'node:timers/promises'

/**
 * Puts questions that come up at the same time to `ask` in one go. One batch waits for the other, so that the more there
 * are, the more go together, and each answer is newer than its question. While several come at a time, the next batch also
 * waits for `rest` milliseconds, where each batch costs more than what is in it.
 */
export function inBatches<Question, Answer>(ask: (questions: Question[]) => Promise<Answer[]>, rest = 0) {
  let last: Promise<unknown> = Promise.resolve()
  let next: { questions: Question[]; answers: Promise<Answer[]> } | undefined

  return async (question: Question) => {
    if (!next) {
      const questions: Question[] = []
      const answers = last.then(() => {
        next = undefined
        return ask(questions)
      })
      next = { questions, answers }
      last = answers.catch(() => {}).then(() => (questions.length > 1 && rest ? pause(rest) : undefined))
    }
    const { questions, answers } = next
    const place = questions.push(question) - 1
    return (await answers)[place]!
  }
}
