import { languageStore } from '#client/core/text/languageStore.ts'
import { textIn } from '#client/tasks/activity/copy.ts'
import { MOST_CHARACTERS } from '#common/comments/commentLimit.ts'
import { formatNumber } from '#common/core/text/numbers.ts'

/** Refuses a comment that the server would not take, while it still stands before the person who can shorten it. */
export function checkLength(text: string) {
  const format = (count: number) => formatNumber(count, languageStore.getSnapshot().language)
  if (text.length > MOST_CHARACTERS)
    throw new Error(
      textIn()('This comment has {0} characters, and {1} fit.', format(text.length), format(MOST_CHARACTERS)),
    )
}
