/** `path`: where the person is led, if the page may stay under it. */
type Question = (path?: string) => true | Promise<boolean>

let question: Question | undefined

/** For a page on which something waits to be saved: `ask` answers whether it may go. Answers how to take the question back. */
export function askBeforeLeaving(ask: Question) {
  question = ask
  return () => {
    if (question === ask) question = undefined
  }
}

/** Asked by whatever leads the person elsewhere past the router. True, at once, where nothing would be lost. */
export const mayLeavePage: Question = path => !question || question(path)
