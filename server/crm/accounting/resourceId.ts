import { createHash } from 'node:crypto'
import type { AccountingResourceType, Observed } from '#common/crm/accounting/records.ts'
import { fixedId } from '#server/core/records/fixedId.ts'

const hash = (...parts: string[]) => createHash('sha256').update(JSON.stringify(parts)).digest('base64url')

/** Of a record of an accounting system, so that others can name it before we have heard of it. */
export const resourceId = (connection_id: string, type: AccountingResourceType, externalId: string) =>
  fixedId(connection_id, hash(type, externalId))

/** Of what was said of it in one version. */
export const observationId = (of: Pick<Observed, 'connection_id' | 'resourceType' | 'externalId'> & Version) =>
  fixedId(of.connection_id, hash(of.resourceType, of.externalId, of.sourceGeneration, of.sourceVersion))

/** The account in which it stands, or that itself. */
export function accountOf(
  connection_id: string,
  { resourceType, externalId, accountExternalId }: Pick<Observed, 'resourceType' | 'externalId' | 'accountExternalId'>,
) {
  const account = resourceType === 'CUSTOMER_ACCOUNT' ? externalId : accountExternalId
  return account ? resourceId(connection_id, 'CUSTOMER_ACCOUNT', account) : null
}

type Version = Pick<Observed, 'sourceGeneration' | 'sourceVersion'>
