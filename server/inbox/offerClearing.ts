import type {} from '#common/inbox/records.ts'
import { inboxItemLane, mayBeTidied, patchOf } from '#common/inbox/status.ts'
import { offerAction } from '#server/assistant/shared/actions.ts'
import { wrongInput } from '#server/core/errors.ts'
import type { Reading } from '#server/core/feature.ts'
import { textIn } from '#server/inbox/copy.ts'

const findRead = async (c: Pick<Reading, 'list'>) =>
  (await c.list('InboxItem', { query: { status: 'READ' }, limit: 2000 })).filter(
    item => mayBeTidied(item) && inboxItemLane(item) === 'inbox',
  )

/** Lets the assistant tidy the inbox of somebody. */
export const offerClearing = () =>
  offerAction({
    type: 'clear_completed_inbox',
    category: 'personal',
    description: 'Clears what the person has read from their inbox. They still find it under "Cleared".',
    payload: {},
    async describe(_, c, language) {
      if (!(await findRead(c)).length) throw wrongInput('There is no read notification in your inbox.')
      return textIn(language)('Clear all read notifications from your inbox')
    },
    async run(_, c) {
      for (const { id } of await findRead(c)) await c.update('InboxItem', id, patchOf('clear'))
    },
  })
