import { useCallback, useEffect, useMemo, useState, useSyncExternalStore } from 'react'
import { useMinute } from '#client/core/text/clock.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { OriginalCopies } from '#client/email/copies/OriginalCopies.tsx'
import { useText } from '#client/email/mailbox/copy.ts'
import { removeMailLabel } from '#client/email/mailbox/data.ts'
import { SearchField } from '#client/email/mailbox/SearchField.tsx'
import { arrivalOf, byArrival, type ListedMail, type MailView, useMail } from '#client/email/mailbox/useMail.ts'
import { useMailOrganizer } from '#client/email/mailbox/useMailOrganizer.ts'
import { type OpenEmail, useEmailPage } from '#client/email/shared/emailPage.tsx'
import { summarizeOriginalMessage, summarizeSentCopy } from '#client/email/shared/list/messageSummary.ts'
import { MessageTable } from '#client/email/shared/list/MessageTable.tsx'
import { mailCounts } from '#client/email/shared/mailCounts.ts'
import { preloadEmail } from '#client/email/shared/preloadEmail.ts'
import { ReceivingNotice } from '#client/email/shared/ReceivingNotice.tsx'
import { useMailSettings } from '#client/email/shared/useMailSettings.ts'
import { useReceivingProblem } from '#client/email/shared/useReceivingProblem.tsx'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaAlarm } from '#client/ui/icons/RiridaAlarm.ts'
import { RiridaArchive } from '#client/ui/icons/RiridaArchive.ts'
import { RiridaTrash } from '#client/ui/icons/RiridaTrash.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Chip } from '#client/ui/kit/Chip.tsx'
import { AllDoneDrawing, EmptyListDrawing } from '#client/ui/kit/drawings.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { FOLDER_ACTION_SPECIAL_USE, type MessageFolderAction } from '#common/email/actions/folderActions.ts'
import type { SpecialUse } from '#common/email/records.ts'

interface MailListProps {
  view: Pick<MailView, 'connectionId' | 'view' | 'folderId' | 'labelId'>
  mailbox: RecordOf<'MailboxConnection'>
  /** Of the open folder, as the mail server calls it. */
  folderPath?: string
  /** What the person has sent lies here. */
  isSent: boolean
  folderNames: ReadonlyMap<string, string>
  /** What is kept in each folder, as far as the mail server says so. */
  folderUses: ReadonlyMap<string, SpecialUse>
  /** What people look for. Undefined while nobody does. */
  search: string | undefined
  setSearch: (text: string | undefined) => void
  openedId?: string
  open: (email: OpenEmail) => void
  /** Tells which mails stand here, so that the next one can open. */
  noteShown: (emails: readonly OpenEmail[]) => void
  /** The label that shows is gone. */
  leaveLabel: () => void
}

type Filter = 'unread' | 'starred'

let resting: ReturnType<typeof setTimeout> | undefined

/** A pointer that rests on a mail will probably open it. One that crosses the list will not. */
function comeNear({ id }: ListedMail) {
  clearTimeout(resting)
  resting = setTimeout(preloadEmail, 80, id)
}

const emailOf = ({ id, connectionId, location }: ListedMail): OpenEmail => ({
  mailboxId: connectionId,
  messageId: id,
  location,
})

/** The received mails of a mailbox: a folder, those with a star, or those that somebody looks for. */
export function MailList(props: MailListProps) {
  const { view, mailbox, folderPath, isSent, folderNames, folderUses, search, setSearch } = props
  const { openedId, open, noteShown, leaveLabel } = props
  const t = useText()
  const { openSection } = useEmailPage()
  const { confirm } = useAppDialogs()
  const { settings } = useMailSettings()
  const [filter, setFilter] = useState<Filter>()
  // Its chips make room for what people look for, which is meant for all mails.
  if (filter && search !== undefined) setFilter(undefined)
  const { connectionId, folderId, labelId } = view
  const text = search?.trim() || undefined
  const { counted } = useSyncExternalStore(mailCounts.subscribe, mailCounts.getSnapshot)

  // In the inbox people look for any mail that they have, wherever it lies by now.
  const isWide = !!text && view.view === 'INBOX'
  const { mails, isLoading, error, hasMore, loadMore, reload } = useMail({
    ...view,
    ...(isWide && { view: 'ALL', folderId: undefined }),
    ...(filter === 'starred' && { view: 'STARRED' }),
    isUnreadOnly: filter === 'unread',
    text,
  })
  const { labels, actions, run, change } = useMailOrganizer(connectionId)
  const { problem, ...receiving } = useReceivingProblem(mailbox, folderPath)

  const shown = useKept(mails, filter === 'unread' ? openedId : undefined)
  useEffect(() => noteShown(shown.map(emailOf)), [shown, noteShown])

  const groupOf = useDayGroups()
  const onOpen = useCallback((mail: ListedMail) => open(emailOf(mail)), [open])
  const onStar = useCallback((mail: ListedMail, starred: boolean) => void change([mail], { starred }), [change])
  const renderActions = useCallback(
    (mail: ListedMail) => (
      <>
        <RiridaIconButton label={t('Snooze for one hour')} onClick={() => run('SNOOZE', [mail])}>
          <RiridaAlarm size={16} />
        </RiridaIconButton>
        {folderUses.get(mail.location?.folderId ?? '') !== 'ARCHIVE' && (
          <RiridaIconButton label={t('Archive on server')} onClick={() => run('SERVER:ARCHIVE', [mail])}>
            <RiridaArchive size={16} />
          </RiridaIconButton>
        )}
      </>
    ),
    [run, t, folderUses],
  )
  // They lie there already.
  const useHere = folderId && !isWide ? folderUses.get(folderId) : undefined
  const offered = actions.filter(
    ({ id }) => !useHere || FOLDER_ACTION_SPECIAL_USE[id.slice('SERVER:'.length) as MessageFolderAction] !== useHere,
  )
  const named = useMemo(
    () =>
      folderId && !isWide ? shown : shown.map(mail => withFolder(mail, folderNames.get(mail.location?.folderId ?? ''))),
    [shown, folderId, isWide, folderNames],
  )

  const label = labels.find(({ id }) => id === labelId)
  async function removeLabel() {
    if (!label) return
    const question = t('Remove the label “{0}”? The emails stay.', label.name)
    if (!(await confirm({ title: question, confirmLabel: t('Remove'), destructive: true }))) return
    if (await attempt(() => removeMailLabel({ id: label.id }), { failed: t('The label was not removed') })) leaveLabel()
  }

  const isNarrowed = !!text || !!filter
  const isInbox = view.view === 'INBOX'
  const chip = (value: Filter | undefined, name: string, count?: number) => (
    <Chip aria-pressed={filter === value} count={count || undefined} onClick={() => setFilter(value)}>
      {name}
    </Chip>
  )
  const chips = folderId && (
    <>
      {chip(undefined, t('All'))}
      {chip('unread', t('Unread'), isInbox ? counted?.unread[connectionId] : undefined)}
      {chip('starred', t('Starred'))}
      {/* Not every mail server keeps what is sent through it. */}
      {isSent && <Chip onClick={() => openSection('OUTGOING')}>{t('Sent from here')}</Chip>}
      <OriginalCopies connectionId={connectionId} folderId={folderId} />
    </>
  )
  const ofLabel = label && (
    <Button variant="ghost" size="sm" onClick={() => void removeLabel()}>
      <RiridaTrash size={14} />
      {t('Remove selected label')}
    </Button>
  )

  const isBare = !shown.length && !isNarrowed
  function nothing() {
    if (isLoading || receiving.isLoading)
      return (
        <output data-page-pending aria-label={t('Getting your email ready…')} className="block">
          <WaitingRows className="h-[52px] px-lg" count={5} />
        </output>
      )
    if (error) return <ErrorNotice error={error} onRetry={reload} />
    if (problem && isBare)
      return (
        <AppEmptyState
          illustration={<EmptyListDrawing />}
          title={problem.title}
          description={problem.note}
          action={problem.action}
        />
      )
    if (isInbox && !isNarrowed)
      return (
        <AppEmptyState
          illustration={<AllDoneDrawing />}
          title={t('Nothing waits for you')}
          description={t('New mail comes in by itself.')}
        />
      )
    return (
      <AppEmptyState
        illustration={<EmptyListDrawing />}
        title={t('No matching messages')}
        description={t('No retrieved messages match these choices.')}
        action={
          isNarrowed && (
            <Button
              variant="outline"
              onClick={() => {
                setSearch(undefined)
                setFilter(undefined)
              }}
            >
              {t('Clear filters')}
            </Button>
          )
        }
      />
    )
  }

  return (
    <>
      {problem && !isBare && <ReceivingNotice problem={problem} className="mx-lg mt-md" />}
      <MessageTable
        messages={named}
        scope={JSON.stringify([view, filter, text])}
        currentId={openedId}
        bulkActions={offered}
        onBulkAction={run}
        filters={search === undefined ? chips || ofLabel : <SearchField value={search} onChange={setSearch} />}
        groupOf={groupOf}
        onNearEnd={hasMore ? loadMore : undefined}
        onNear={comeNear}
        isCompact={settings.density === 'COMPACT'}
        summarize={isSent ? summarizeSentCopy : summarizeOriginalMessage}
        onOpen={onOpen}
        onStar={onStar}
        renderActions={renderActions}
      >
        {nothing()}
      </MessageTable>
    </>
  )
}

/** Whoever opens a mail among the unread ones has read it then. It stays until they go on. */
function useKept(mails: readonly ListedMail[], openedId: string | undefined) {
  const [kept, setKept] = useState<ListedMail>()
  const found = openedId ? mails.find(({ id }) => id === openedId) : undefined
  if (found && found !== kept) setKept(found)
  return useMemo(() => {
    if (found || !kept || kept.id !== openedId) return mails
    return [...mails, kept].toSorted(byArrival)
  }, [mails, found, kept, openedId])
}

const inFolders = new WeakMap<ListedMail, ListedMail & { folderName?: string }>()

/** The same object for the same mail, so that its row need not be drawn again. */
function withFolder(mail: ListedMail, folderName: string | undefined) {
  let known = inFolders.get(mail)
  if (!known || known.folderName !== folderName) inFolders.set(mail, (known = { ...mail, folderName }))
  return known
}

/** Today and yesterday have a name. Older mails stand together by their month. */
function useDayGroups() {
  const t = useText()
  const { formatDate } = useDates()
  const now = useMinute() * 60_000
  const dayOf = useCallback((instant: string | number) => formatDate(instant, { dateStyle: 'short' }), [formatDate])
  const today = dayOf(now)
  const yesterday = dayOf(now - 86_400_000)
  const year = formatDate(now, { year: 'numeric' })
  return useCallback(
    (mail: ListedMail) => {
      const arrival = arrivalOf(mail)
      const day = dayOf(arrival)
      if (day === today) return t('Today')
      if (day === yesterday) return t('Yesterday')
      const isThisYear = formatDate(arrival, { year: 'numeric' }) === year
      return formatDate(arrival, { month: 'long', ...(!isThisYear && { year: 'numeric' }) })
    },
    [t, formatDate, dayOf, today, yesterday, year],
  )
}
