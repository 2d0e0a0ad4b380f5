import { principalKey } from '#common/access/principals.ts'
import type { RecordOf } from '#common/core/records.ts'
import { FINANCIAL_ACCESS_GRANTS, type FinancialAccessGrant } from '#common/crm/accounting/records.ts'
import type { Rule } from '#server/core/access.ts'
import { forbidden } from '#server/core/errors.ts'
import type { Caller } from '#server/core/reach/callers.ts'

type Connection = Pick<RecordOf<'CrmAccountingConnection'>, 'access'>

/** What somebody may do with a connection: whoever configures the CRM all, and others what was granted to their teams. */
export const grantsOf = ({ access }: Connection, { standing, principals }: Pick<Caller, 'standing' | 'principals'>) =>
  FINANCIAL_ACCESS_GRANTS.filter(
    grant =>
      standing === 'MANAGE' ||
      access.some(
        ({ team_id, grants }) =>
          principals.includes(principalKey('TEAM', team_id)) && (grant === 'READ' || grants.includes(grant)),
      ),
  )

/** Those who may do this with the connection that the input names. For others who read it, it says so; for all else it does not exist. */
export const withGrant = (grant: FinancialAccessGrant): Rule<{ connection_id: string }> => ({
  needs: 'workspace',
  async check({ connection_id }, c) {
    if (!grantsOf(await c.get('CrmAccountingConnection', connection_id), c.caller).includes(grant)) throw forbidden()
  },
  about: ['CrmAccountingConnection', 'connection_id'],
})
