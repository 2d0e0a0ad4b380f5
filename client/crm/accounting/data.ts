import { callable } from '#client/core/data/serverFunctions.ts'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import * as functions from '#common/crm/accounting/functions.ts'
import type { FinancialAccessGrant } from '#common/crm/accounting/records.ts'

export const {
  bindingChoices,
  bindingLifecycle,
  configureProvider,
  connectionLifecycle,
  connectProvider,
  createConnection,
  financialGrants,
  getBalances,
  importCommit,
  importPreview,
  linkLifecycle,
  links,
  providerProfiles,
  reviewBinding,
  reviewBindingLifecycle,
  reviewConnection,
  reviewLink,
  reviewLinkLifecycle,
  saveAccess,
  saveBinding,
  saveConnection,
  saveLink,
  scopes,
  takeAccount,
} = callable(functions)

/** What the person may do with each connection. */
export function useFinancialGrants() {
  const { answer } = useAnswer(
    () => financialGrants({ __fresh: true }),
    ({ entity }) => entity === 'CrmAccountingConnection',
  )
  return (connection_id: string, grant: FinancialAccessGrant) => !!answer?.[connection_id]?.includes(grant)
}
