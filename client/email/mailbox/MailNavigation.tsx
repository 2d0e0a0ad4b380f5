import { type ReactNode, useSyncExternalStore } from 'react'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { nameOfFolder } from '#client/email/actions/nameOfFolder.ts'
import { useText } from '#client/email/mailbox/copy.ts'
import { openFolderInventory } from '#client/email/mailbox/openFolderInventory.ts'
import { openLabel } from '#client/email/mailbox/openLabel.ts'
import { CONNECTIONS, emailSections } from '#client/email/mailbox/sections.ts'
import { preloadMail } from '#client/email/mailbox/useMail.ts'
import { mailSections } from '#client/email/mailbox/useMailPlace.ts'
import { mailCounts } from '#client/email/shared/mailCounts.ts'
import { RiridaFolder } from '#client/ui/icons/RiridaFolder.ts'
import { RiridaMail } from '#client/ui/icons/RiridaMail.ts'
import { RiridaPlainPeople } from '#client/ui/icons/RiridaPlainPeople.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { RiridaRefresh } from '#client/ui/icons/RiridaRefresh.ts'
import { RiridaTag } from '#client/ui/icons/RiridaTag.ts'
import { AlertGlyph } from '#client/ui/kit/glyphs.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { LateContent } from '#client/ui/loaders/LateContent.tsx'
import { AppNavigation, type AppNavigationGroup, type AppNavigationItem } from '#client/ui/sidebar/AppNavigation.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { pickLanguageText } from '#common/core/text/language.ts'

interface MailNavigationProps {
  workspaceName: string
  mailboxes: readonly RecordOf<'MailboxConnection'>[]
  connectionId: string
  folders: readonly RecordOf<'MailFolder'>[]
  /** The inbox of each mailbox. */
  inboxes: ReadonlyMap<string, string>
  labels: readonly RecordOf<'MailLabel'>[]
  /** As the address names them. */
  section: string
  folderId?: string
  labelId?: string
  canConnect: boolean
  addressOf: (key: string, more?: Record<string, string>) => string
  openSection: (key: string, more?: Record<string, string>) => void
  openMailbox: (id: string) => void
  trigger?: ReactNode
}

/** Mailboxes with what is in the open one, and the ways to its folders and labels. */
export function MailNavigation(props: MailNavigationProps) {
  const { workspaceName, mailboxes, connectionId, folders, inboxes, labels, section, folderId, labelId } = props
  const { canConnect, addressOf, openSection, openMailbox, trigger } = props
  const t = useText()
  const { language } = useLanguage()
  const access = useWorkspaceAccess()
  const { counted } = useSyncExternalStore(mailCounts.subscribe, mailCounts.getSnapshot)
  const unread = counted?.unread ?? {}
  const isChoosing = !!folderId || !!labelId

  const found = emailSections.filter(({ isShown }) => isShown?.(access) ?? true)
  const inMailbox: (AppNavigationItem & { order: number })[] = [
    ...mailSections.map(({ key, title, order }) => ({
      id: key,
      label: t(title),
      order,
      count: { INBOX: unread[connectionId], SNOOZED: counted?.snoozed[connectionId] }[key as 'INBOX'],
    })),
    ...found.flatMap(({ key, title, order, isWhole, Count }) =>
      isWhole
        ? []
        : {
            id: key,
            label: pickLanguageText(language, ...title),
            order,
            mark: Count && (
              <LateContent name={key} place={() => null}>
                <Count mailboxId={connectionId} />
              </LateContent>
            ),
          },
    ),
  ].toSorted((one, other) => one.order - other.order)

  const groups: AppNavigationGroup[] = [
    {
      id: 'mailboxes',
      label: t('Mailboxes'),
      actions: canConnect && (
        <RiridaIconButton label={t('Connect mailbox')} onClick={() => openSection(CONNECTIONS, { new: '1' })}>
          <RiridaPlus size={14} />
        </RiridaIconButton>
      ),
      items: [
        ...mailboxes.flatMap(({ id, name, address, kind, disconnectedAt }) => {
          const isOpen = id === connectionId
          const item = {
            id: `mailbox:${id}`,
            // Somebody's mailboxes often all have their name.
            label: name && !mailboxes.some(other => other.id !== id && other.name === name) ? name : address,
            icon: kind === 'SHARED' ? RiridaPlainPeople : RiridaMail,
            count: isOpen ? undefined : unread[id],
            isUnread: !isOpen && !!unread[id],
            mark: disconnectedAt && <AlertGlyph aria-label={t('Disconnected')} className="text-warning" />,
          }
          return isOpen ? [item, ...inMailbox] : [item]
        }),
        ...found.flatMap(({ key, title, icon, isWhole }) =>
          isWhole ? { id: key, label: pickLanguageText(language, ...title), icon } : [],
        ),
      ],
    },
  ]
  if (folders.length)
    groups.push({
      id: 'folders',
      label: t('Folders'),
      actions: (
        <RiridaIconButton label={t('Server folder inventory')} onClick={() => openFolderInventory({ connectionId })}>
          <RiridaRefresh size={14} />
        </RiridaIconButton>
      ),
      items: folders.map(folder => ({
        id: `folder:${folder.id}`,
        label: nameOfFolder(folder, language),
        icon: RiridaFolder,
      })),
    })
  if (connectionId)
    groups.push({
      id: 'labels',
      label: t('Labels'),
      actions: (
        <RiridaIconButton label={t('New label')} onClick={() => openLabel({ connectionId })}>
          <RiridaPlus size={14} />
        </RiridaIconButton>
      ),
      items: labels.map(({ id, name }) => ({ id: `label:${id}`, label: name, icon: RiridaTag })),
    })

  function placeOf(item: string): Parameters<typeof openSection> {
    const [kind, id] = item.split(':') as [string, string?]
    if (!id) return [kind]
    if (kind === 'mailbox') return ['INBOX', { connection: id }]
    return kind === 'folder' ? ['INBOX', { folder: id }] : ['LABEL', { label: id }]
  }
  function select(item: string) {
    const [kind, id] = item.split(':') as [string, string?]
    if (kind === 'mailbox' && id) openMailbox(id)
    else openSection(...placeOf(item))
  }
  function preload(item: string) {
    const [kind, id] = item.split(':') as [string, string?]
    if (kind === 'mailbox' && id) preloadMail(id, inboxes.get(id))
    else if (kind === 'folder') preloadMail(connectionId, id)
    else if (kind === 'INBOX') preloadMail(connectionId, inboxes.get(connectionId))
    else if (kind === 'ALL') preloadMail(connectionId)
    const content = found.find(({ key }) => key === item)?.Content
    void content?.preload().catch(() => {}) // it says what is wrong when it is opened
  }
  return (
    <AppNavigation
      title={t('Email')}
      subtitle={workspaceName}
      groups={groups}
      active={isChoosing ? (folderId ? `folder:${folderId}` : `label:${labelId}`) : section}
      onSelect={select}
      addressOf={item => addressOf(...placeOf(item))}
      onSelectIntent={preload}
      storageKey="ririda:email-navigation"
      trigger={trigger}
    />
  )
}
