import { isTaskPermalinkLocation } from '#client/core/navigation/taskAddresses.ts'

/** `path`: where the person is led, if the page may stay under it. */
type Question = (path?: string) => true | Promise<boolean>

const questions = new Set<Question>()

/** For a page on which something waits to be saved: `ask` answers whether it may go. Answers how to take the question back. */
export function askBeforeLeaving(ask: Question) {
  questions.add(ask)
  return () => void questions.delete(ask)
}

/** Asked by whatever leads the person elsewhere past the router. True, at once, where nothing would be lost. */
export const mayLeavePage: Question = path => {
  // A task opens over the page.
  if (path && (path === location.pathname || isTaskPermalinkLocation({ pathname: path }))) return true
  for (const ask of [...questions].toReversed()) {
    const answer = ask(path)
    if (answer !== true) return answer // one question is enough for all
  }
  return true
}
