/*
 * Works out the state of a mailbox's setup from its stored dates and folders, with the current
 * time passed in. The stages build on each other: a disconnected mailbox counts as unchecked, and
 * an unchecked one has neither folders nor a verified sender.
 */
import type { RecordOf } from '#common/core/records.ts'

type Mailbox = Pick<
  RecordOf<'MailboxConnection'>,
  'disconnectedAt' | 'verifiedAt' | 'senderVerifiedUntil' | 'historySince' | 'selectedFolders' | 'verifiedFolders'
> & { canConfigure?: boolean }

const isInstant = (value: string | null | undefined) => !!value && !Number.isNaN(Date.parse(value))

/** How far the setup of a mailbox has come, and what it needs next. */
export function mailboxSetupProgress(mailbox: Mailbox, now: number) {
  const { selectedFolders = [], verifiedFolders = [], senderVerifiedUntil } = mailbox
  const isDisconnected = !!mailbox.disconnectedAt
  const isChecked = !isDisconnected && isInstant(mailbox.verifiedAt)
  const isSenderVerified = isChecked && !!senderVerifiedUntil && Date.parse(senderVerifiedUntil) > now
  // Folders count only with a valid history date, at least one selected, none selected twice and
  // each verified: selecting A, A fails, as the set holds 1 of 2.
  const hasFolders =
    isChecked &&
    isInstant(mailbox.historySince) &&
    selectedFolders.length > 0 &&
    new Set(selectedFolders).size === selectedFolders.length &&
    selectedFolders.every(path => verifiedFolders.includes(path))
  const next = isDisconnected
    ? 'RECONNECT'
    : !isChecked
      ? 'CHECK'
      : !hasFolders
        ? 'FOLDERS'
        : !isSenderVerified && mailbox.canConfigure
          ? 'SENDER'
          : 'OPEN'
  return { isDisconnected, isChecked, hasFolders, isSenderVerified, next } as const
}
