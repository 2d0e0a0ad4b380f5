export const HOSTED_STATES = ['RESERVED', 'ACTIVE', 'SUSPENDED', 'REVOKED'] as const
export const ADDRESS_KINDS = ['PERSONAL', 'SHARED', 'ALIAS'] as const
export type AddressKind = (typeof ADDRESS_KINDS)[number]

/** To so many people campaigns write in one day from a mailbox that is hosted here. */
export const MOST_CAMPAIGN_MAILS_A_DAY = 400

declare module '#common/core/records.ts' {
  interface Records {
    /** An address that the server itself hosts: a mailbox, or another name of one. */
    HostedResource: {
      kind: 'MAILBOX' | 'ALIAS'
      state: (typeof HOSTED_STATES)[number]
      /** Rises with each operation. People send along which one they have seen. */
      revision: number
      /** In small letters. Others may hold the same one if they have lost or won its domain. */
      address: string
      domainName: string
      /** The workspace's own domain. Without it, the address lies on one of the platform's. */
      domainId?: string | null
      name: string
      ownerUserId: string
      /** The colleagues who share it. A personal mailbox has none. */
      allowedUserIds: string[]
      isShared: boolean
      /** Its mailbox, once that is made, or that to which an alias delivers. */
      connectionId?: string | null
    }

    /** What somebody has done with such an address. PENDING: the mail server has yet to follow. */
    HostedOperation: { resourceId: string; kind: string; outcome: 'PENDING' | 'DONE' | 'FAILED' }
  }
}
