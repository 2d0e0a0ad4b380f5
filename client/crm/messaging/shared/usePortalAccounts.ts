import { useAnswer } from '#client/core/data/useAnswer.ts'
import { listPortalAccounts } from '#client/crm/messaging/data.ts'
import type { RecordOf } from '#common/core/records.ts'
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
  return { accounts: answer, error, accountOf, audienceOf }
}
