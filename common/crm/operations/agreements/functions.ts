import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Agreement, CoverageState } from '#common/crm/operations/agreements/records.ts'

type Account = RecordOf<'CrmServiceAccount'>

export interface AccountChange {
  account_id: string
  /** As it was when somebody opened it. */
  revision?: string
  /** Why it is changed. The history keeps that. */
  evidence: string
}

export const createServiceAccount =
  change<
    (
      input: Pick<Account, 'name' | 'kind' | 'reference' | 'customer_id' | 'product_id'> &
        Pick<AccountChange, 'evidence'>,
    ) => Account
  >()

/** Makes a new version, which counts from its first day on. Those before stay as they are. */
export const publishAgreement = change<(input: AccountChange & Agreement) => Account>()

export const changeCoverage =
  change<(input: AccountChange & { coverage_state: CoverageState; archived: boolean }) => Account>()

/** Says who has it, and which colleagues read or edit it too. All others lose it. */
export const shareServiceAccount =
  change<
    (
      input: AccountChange &
        Pick<Account, 'owner_email'> & { team_id: string | null; reader_emails: string[]; editor_emails: string[] },
    ) => { account_id: string }
  >()

export interface AppliedPromise extends RecordOf<'CrmServicePromise'> {
  ticket: string
  account: string
}

/** Which agreements somebody has applied to a ticket, or to which tickets one was: the newest first, as far as the caller reads both. */
export const listServicePromises = read<(input: { record_id?: string; account_id?: string }) => AppliedPromise[]>()
