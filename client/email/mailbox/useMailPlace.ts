import { useMemo } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { usePreference } from '#client/core/device/usePreference.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { nameOfFolder } from '#client/email/actions/nameOfFolder.ts'
import { useText } from '#client/email/mailbox/copy.ts'
import type { useEmailAddress } from '#client/email/mailbox/useEmailAddress.ts'
import type { MailView } from '#client/email/mailbox/useMail.ts'
import type { RecordOf } from '#common/core/records.ts'

/** Nobody has more mailboxes, nor these more folders. They come with the first answers, so that lists need not wait for them. */
const MOST = 1000

const readId = (stored: unknown) => (typeof stored === 'string' ? stored : '')

const isInbox = ({ specialUse, path }: RecordOf<'MailFolder'>) =>
  specialUse === 'INBOX' || path.toUpperCase() === 'INBOX'

/** The lists of received mails, which are sections too. */
export const mailSections = [
  { key: 'INBOX', title: 'Inbox', order: 0 },
  { key: 'STARRED', title: 'Starred', order: 10 },
  { key: 'SNOOZED', title: 'Snoozed', order: 20 },
  { key: 'MUTED', title: 'Muted', order: 90 },
  { key: 'ALL', title: 'All retrieved mail', order: 100 },
] as const satisfies { key: MailView['view']; title: string; order: number }[]

type Address = Pick<ReturnType<typeof useEmailAddress>, 'section' | 'connection' | 'opened' | 'folder' | 'label'>

/** The mailboxes of the person, which one is open, and where in it they are. */
export function useMailPlace(workspaceId: string, { section, connection, opened, folder, label }: Address) {
  const t = useText()
  const { language } = useLanguage()
  const { records, isLoading, error, reload } = useRecords('MailboxConnection', { sort: 'name', limit: MOST })
  // What came while one was connected can still be read.
  const mailboxes = useMemo(
    () => records.toSorted((one, other) => Number(!!one.disconnectedAt) - Number(!!other.disconnectedAt)),
    [records],
  )
  const [last, keepLast] = usePreference(`ririda:mailbox:${workspaceId}`, readId)
  const asked = connection ?? opened?.mailboxId ?? last
  const mailbox = mailboxes.find(({ id }) => id === asked) ?? mailboxes[0]
  const connectionId = mailbox?.id ?? ''

  const { records: allFolders } = useRecords('MailFolder', { sort: 'path', limit: MOST })
  const folders = allFolders.filter(
    each => each.connectionId === connectionId && each.selectable && !each.remotePathRetired,
  )
  // Of a mail in the inbox nobody needs to read that it is there.
  const folderNames = useMemo(
    () => new Map(allFolders.flatMap(each => (isInbox(each) ? [] : [[each.id, nameOfFolder(each, language)]]))),
    [allFolders, language],
  )
  const folderUses = useMemo(
    () => new Map(allFolders.flatMap(({ id, specialUse }) => (specialUse ? [[id, specialUse]] : []))),
    [allFolders],
  )
  const inboxes = useMemo(
    () => new Map(allFolders.filter(isInbox).map(each => [each.connectionId, each.id])),
    [allFolders],
  )
  const { records: labels } = useRecords(
    'MailLabel',
    connectionId ? { query: { connectionId }, sort: 'name', limit: MOST } : null,
  )

  const inbox = folders.find(isInbox)
  const others = folders.filter(each => each !== inbox)
  const openFolder = section === 'INBOX' ? others.find(({ id }) => id === folder) : undefined
  const openLabel = section === 'LABEL' ? labels.find(({ id }) => id === label) : undefined
  const own = mailSections.find(({ key }) => key === section) ?? mailSections[0]
  const isInInbox = !openFolder && !openLabel && own.key === 'INBOX'

  function viewOf(): Pick<MailView, 'connectionId' | 'view' | 'folderId' | 'labelId'> {
    if (openFolder) return { connectionId, view: 'ALL', folderId: openFolder.id }
    if (openLabel) return { connectionId, view: 'LABEL', labelId: openLabel.id }
    return { connectionId, view: own.key, folderId: isInInbox ? inbox?.id : undefined }
  }
  return {
    mailboxes,
    mailbox,
    isLoading,
    error,
    reload,
    keepLast,
    folders: others,
    folderNames,
    folderUses,
    inboxes,
    labels,
    view: viewOf(),
    /** Of the open folder, as the mail server calls it. */
    folderPath: openFolder?.path ?? (isInInbox ? (inbox?.path ?? 'INBOX') : undefined),
    isSent: openFolder?.specialUse === 'SENT',
    title: (openFolder && nameOfFolder(openFolder, language)) ?? openLabel?.name ?? t(own.title),
  }
}
