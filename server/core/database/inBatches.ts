/**
 * Puts questions that come up at the same time to `ask` in one go. One batch waits for the other, so that the more there
 * are, the more go together, and each answer is newer than its question.
 */
export function inBatches<Question, Answer>(ask: (questions: Question[]) => Promise<Answer[]>) {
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
      last = answers.catch(() => {})
    }
    const { questions, answers } = next
    const place = questions.push(question) - 1
    return (await answers)[place]!
  }
}
