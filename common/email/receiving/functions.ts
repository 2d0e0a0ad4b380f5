import { change, read } from '#common/core/functions.ts'
import type { ReceiveProgress, FolderReceiveProgress } from '#common/email/records.ts'

/** How it goes with receiving a mailbox, for its people and for whoever sets it up. */
export interface ReceiveStatus extends ReceiveProgress {
  enabled: boolean
  /** Of these settings. */
  revision: number
  /** Whoever runs the server lets no mailbox be received for now. */
  operatorPaused: boolean
  canConfigure: boolean
  /** Whether a look at the mail server can be asked for. */
  canRetrieve: boolean
  folders: FolderReceiveProgress[]
  /** What is received, by which revision of the connection. */
  reviewScope: { connectionRevision: number; selectedFolders: string[]; historySince?: string | null }
}

export const readReceiveStatus = read<(input: { connection_id: string }) => ReceiveStatus>()

/** Looks at the mail server at once, for one folder or all that are chosen, and at which folders there are. */
export const fetchMail = change<(input: { connection_id: string; path?: string }) => { started: boolean }>({
  cooldownMs: 0,
})

/** Switches receiving on or off, or lets it go on after a pause. Refused if somebody has changed something of it since. */
export const saveReceiveSettings = change<
  (input: { connection_id: string; enabled: boolean; revision: number; connection_revision: number }) => {
    revision: number
  }
>()
