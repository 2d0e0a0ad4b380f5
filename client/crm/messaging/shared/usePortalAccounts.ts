import { useAnswer } from '#client/core/data/useAnswer.ts'
import { listPortalAccounts } from '#client/crm/messaging/data.ts'
import type { RecordOf } from '#common/core/records.ts'
import { isShareOpen, type PortalShare } from '#common/crm/messaging/conversations/records.ts'
import type { PortalAccount } from '#common/crm/messaging/functions.ts'

/** An account of a customer, with its address for those who may see that. */
export const nameOfAccount = ({ label, email }: PortalAccount) => [label, email].filter(Boolean).join(' · ')

/** The accounts that have joined for the customer of a ticket, for those who may edit it. */
export function usePortalAccounts({ id: record_id, customer_id }: RecordOf<'CrmRecord'>, isEditor: boolean) {
  const { answer, error } = useAnswer(
    async () => (isEditor ? listPortalAccounts({ record_id, __fresh: true }) : []),
    ({ entity, id }) => entity === 'PortalPrincipal' || (entity === 'CrmCustomer' && id === customer_id),
    `${record_id} ${customer_id} ${isEditor}`,
  )
  /** Who follows a ticket: what it is called for them is often the same for all. */
  const accountOf = ({ principal_id }: Pick<RecordOf<'CrmConversation'>, 'principal_id'>) => {
    const account = answer?.find(({ id }) => id === principal_id)
    return account && nameOfAccount(account)
  }
  const audienceOf = (share: RecordOf<'CrmConversation'>) => [share.label, accountOf(share)].filter(Boolean).join(' · ')
  /** Their account may have gone since, or to another customer who was separated from this one. */
  const isGone = ({ principal_id }: Pick<RecordOf<'CrmConversation'>, 'principal_id'>) =>
    isEditor && !!answer && !answer.some(({ id }) => id === principal_id)
  /** Whether they still read what is written there. */
  const isReached = (share: RecordOf<'CrmConversation'>): share is PortalShare => isShareOpen(share) && !isGone(share)
  return { accounts: answer, error, accountOf, audienceOf, isGone, isReached }
}
