import { createLiveAnswer } from '#client/core/data/createLiveAnswer.ts'
import { getFormsInbox } from '#client/forms/responses/data.ts'
import type { AnswerOf } from '#common/core/functions.ts'
import type { getFormsInbox as GetFormsInbox, ResponseSearch } from '#common/forms/output/functions.ts'

type Page = AnswerOf<typeof GetFormsInbox>

const parts = ['FormResponse', 'Form', 'FormAssignment', 'FormApproval']

/** The responses that somebody may read, or some of them. Whoever has read on stays where they are when others arrive. */
export function openInbox(wanted: ResponseSearch) {
  const readAfter = (cursor?: string) => getFormsInbox({ ...wanted, cursor, __fresh: true })

  async function readNewest() {
    const wanted = live.getSnapshot().answer?.items.length ?? 0
    const page: Page = await readAfter()
    while (page.cursor && page.items.length < wanted) {
      const next = await readAfter(page.cursor)
      page.items.push(...next.items)
      page.cursor = next.cursor
    }
    return page
  }

  const live = createLiveAnswer<Page>(readNewest, ({ entity }) => parts.includes(entity))

  async function loadMore() {
    const { answer } = live.getSnapshot()
    if (!answer?.cursor) return
    const next = await readAfter(answer.cursor)
    // What has come anew meanwhile has a place of its own from which to go on.
    if (live.getSnapshot().answer === answer)
      live.show({ answer: { ...answer, items: [...answer.items, ...next.items], cursor: next.cursor } })
  }
  return { ...live, loadMore }
}
