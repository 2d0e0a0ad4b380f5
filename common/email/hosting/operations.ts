import type { RecordOf } from '#common/core/records.ts'

export const HOSTED_OPERATIONS = [
  'ALIAS_CREATE',
  'ALIAS_REVOKE',
  'MAILBOX_CREATE',
  'CREDENTIAL_ROTATE',
  'MAILBOX_SUSPEND',
  'MAILBOX_RESUME',
  'MAILBOX_REVOKE',
] as const
export type HostedOperationKind = (typeof HOSTED_OPERATIONS)[number]

const operations: Record<'ALIAS' | 'MAILBOX', Partial<Record<string, HostedOperationKind[]>>> = {
  ALIAS: { RESERVED: ['ALIAS_CREATE'], ACTIVE: ['ALIAS_REVOKE'] },
  MAILBOX: {
    RESERVED: ['MAILBOX_CREATE'],
    ACTIVE: ['CREDENTIAL_ROTATE', 'MAILBOX_SUSPEND', 'MAILBOX_REVOKE'],
    SUSPENDED: ['CREDENTIAL_ROTATE', 'MAILBOX_RESUME', 'MAILBOX_REVOKE'],
  },
}

/** What can be done with an address now. */
export const hostedResourceOperations = ({ kind, state }: Pick<RecordOf<'HostedResource'>, 'kind' | 'state'>) =>
  operations[kind][state] ?? []

/** An address with another one's names, which others trust or which the platform needs itself. */
const kept = /^(postmaster|abuse|admin|administrator|hostmaster|webmaster|(task|channel)-.*)$/

export const MOST_LOCAL_PART = 64
/** Why nobody can have this name before the at sign, if so. */
export function problemOfLocalPart(name: string, isPlatform: boolean) {
  if (!/^[a-z\d]+([._-][a-z\d]+)*$/.test(name) || name.length > MOST_LOCAL_PART) return 'WRONG'
  return isPlatform && kept.test(name) ? 'KEPT' : undefined
}
