type Question = () => Promise<boolean>

let question: Question | undefined

/** For a page on which something waits to be saved: `ask` answers whether it may go. Answers how to take the question back. */
export function askBeforeLeaving(ask: Question) {
  question = ask
  return () => {
    if (question === ask) question = undefined
  }
}

/** Asked by whatever takes the open page away in another way than by its address. */
export const mayLeavePage = async () => !question || question()
