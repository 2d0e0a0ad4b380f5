import type { RecordOf } from '#common/core/records.ts'

/**
 * Whether mail for the workspace's addresses on a domain comes here, and goes out from here. A proof that has lapsed is enough for as
 * long as nobody else brings one.
 */
export const takesMail = ({
  state,
  ownership,
  activatedAt,
}: Pick<RecordOf<'HostedDomain'>, 'state' | 'ownership' | 'activatedAt'>) =>
  state === 'ACTIVE' && ownership !== 'UNVERIFIED' && !!activatedAt
