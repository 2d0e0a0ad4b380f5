import { optimisticEntityUpdate } from '#client/core/data/optimisticChanges.ts'
import { recordStore } from '#client/core/data/records.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import type { Records, RecordOf } from '#common/core/records.ts'
import * as functions from '#common/email/mailbox/functions.ts'
import type { MailChange } from '#common/email/mailbox/functions.ts'
import { MAILS_AT_ONCE, metadataId } from '#common/email/mailbox/records.ts'
import * as receiving from '#common/email/receiving/functions.ts'

const { bulkMailMetadata, removeMailLabel, saveMailLabel } = callable(functions)
export { removeMailLabel, saveMailLabel }

/** Looks at the mail server at once, for new folders too. */
export const { fetchMail: lookForMail } = callable(receiving)

type Mail = Pick<RecordOf<'RetrievedMessage'>, 'id' | 'connectionId' | 'created_date'>

/** What is on its way to the server goes there in turn: whoever stars a mail and takes it back has the last word. */
let sending: Promise<unknown> = Promise.resolve()

function sendInTurn(sourceIds: string[], change: MailChange) {
  const send = () => bulkMailMetadata({ sourceIds, change })
  const answer = sending.then(send, send)
  sending = answer
  return answer
}

/** What a mail will be marked with. Where nobody has marked it yet, it is a record that the server does not have. */
function expect(mail: Mail, id: string, { addLabelId, ...fields }: MailChange) {
  const known = recordStore.find('MailMetadata', id) as RecordOf<'MailMetadata'> | undefined
  const patch: Partial<Records['MailMetadata']> = { ...fields }
  if (addLabelId) patch.labelIds = [...new Set([...(known?.labelIds ?? []), addLabelId])]
  if (known) return patch
  return {
    sourceId: mail.id,
    connectionId: mail.connectionId,
    created_date: mail.created_date,
    record_revision: '0', // any that the server gives comes later
    ...patch,
  }
}

/** Does the same to several mails, for this person alone. All lists show it at once, and take back what the server refuses. */
export async function organizeMail(mails: readonly Mail[], account: string, change: MailChange) {
  const ids = [...new Set(mails.map(({ id }) => id))]
  const answers = Array.from({ length: Math.ceil(ids.length / MAILS_AT_ONCE) }, (_, at) =>
    sendInTurn(ids.slice(at * MAILS_AT_ONCE, (at + 1) * MAILS_AT_ONCE), change),
  )
  const changes = ids.map((sourceId, at) => {
    const id = metadataId(sourceId, account)
    const confirm = async () => {
      const { items } = await answers[Math.floor(at / MAILS_AT_ONCE)]!
      return items.find(item => item.sourceId === sourceId)!
    }
    return optimisticEntityUpdate(
      'MailMetadata',
      id,
      expect(
        mails.find(mail => mail.id === sourceId)!,
        id,
        change,
      ),
      confirm,
    )
  })
  const failed = (await Promise.allSettled([...answers, ...changes])).find(({ status }) => status === 'rejected')
  if (failed) throw (failed as PromiseRejectedResult).reason
}
