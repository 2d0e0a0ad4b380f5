import { useText } from '#client/email/hosting/copy.ts'
import type { ShownResource } from '#common/email/hosting/functions.ts'
import type { HostedOperationKind } from '#common/email/hosting/operations.ts'

type Resource = Pick<ShownResource, 'kind' | 'state' | 'isShared' | 'isIdle'>

/** What people call an address, how it stands, and what can be done with it. */
export function useResourceLabels() {
  const t = useText()
  const states = {
    RESERVED: t('Reserved'),
    ACTIVE: t('Active'),
    SUSPENDED: t('Suspended'),
    REVOKED: t('Revoked'),
  }
  const tones = { RESERVED: 'neutral', ACTIVE: 'success', SUSPENDED: 'warning', REVOKED: 'neutral' } as const
  const operations: Record<HostedOperationKind, [label: string, meaning: string]> = {
    MAILBOX_CREATE: [
      t('Create mailbox'),
      t('Mail to this address arrives in a new mailbox, and its people can answer.'),
    ],
    MAILBOX_SUSPEND: [
      t('Suspend mailbox'),
      t('It gets and sends no mail until you resume it. What it has can still be read.'),
    ],
    MAILBOX_RESUME: [t('Resume mailbox'), t('It gets and sends mail again.')],
    MAILBOX_REVOKE: [
      t('Revoke mailbox'),
      t('It gets and sends no mail any more, for good. What has been received stays.'),
    ],
    CREDENTIAL_ROTATE: [
      t('Renew credentials'),
      t('The server gets a new password for this mailbox. Nobody has to enter it.'),
    ],
    ALIAS_CREATE: [
      t('Activate alias'),
      t('Mail to this address arrives in the mailbox, which can also write from it.'),
    ],
    ALIAS_REVOKE: [t('Revoke alias'), t('Mail to this address is refused from now on.')],
  }
  return {
    kindOf: ({ kind, isShared }: Resource) =>
      kind === 'ALIAS' ? t('Local alias') : isShared ? t('Shared') : t('Personal'),
    stateOf: ({ state, isIdle }: Resource) => (isIdle && state === 'ACTIVE' ? t('Gets no mail') : states[state]),
    toneOf: ({ state, isIdle }: Resource) => (isIdle && state === 'ACTIVE' ? 'warning' : tones[state]),
    labelOf: (kind: HostedOperationKind) => operations[kind][0],
    meaningOf: (kind: HostedOperationKind) => operations[kind][1],
    nameOf: (kind: string) => operations[kind as HostedOperationKind]?.[0] ?? t('Mailbox rules'),
  }
}
