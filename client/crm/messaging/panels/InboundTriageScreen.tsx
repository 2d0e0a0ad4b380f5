/*
 * Lists SMS conversations that have no record yet and lets somebody assign them to one or make a
 * ticket of them. The panels and inboxes that can be read decide which filter and which retrieval
 * are offered; the chosen panel narrows the list. A conversation named by the page is looked up
 * separately, as it may already have left the list. Retrieval asks a provider for its inbox one
 * page at a time and keeps its own progress.
 */
import { useState } from 'react'
import { Link } from 'react-router'
import { useRecord } from '#client/core/data/useRecord.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useCrmPage } from '#client/crm/foundation/shared/crmPage.ts'
import { CrmPageHeader } from '#client/crm/foundation/shared/CrmPageHeader.tsx'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { openTicketOfConversation } from '#client/crm/messaging/conversations/data.ts'
import { FormerTicket } from '#client/crm/messaging/conversations/FormerTicket.tsx'
import { useText } from '#client/crm/messaging/panels/copy.ts'
import { fetchInbox } from '#client/crm/messaging/panels/data.ts'
import { openInboundAssignment } from '#client/crm/messaging/panels/openPanels.ts'
import { SentState } from '#client/crm/messaging/shared/SentState.tsx'
import { useNamedConversation } from '#client/crm/records/shared/useNamedConversation.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { ToastAction } from '#client/ui/feedback/ToastAction.tsx'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { EmptyListDrawing } from '#client/ui/kit/drawings.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { usePersonOf } from '#client/ui/people/usePersonOf.ts'
import type { RecordOf } from '#common/core/records.ts'
import { sectionOfRecord } from '#common/crm/records/records.ts'
import { nameConversation } from '#common/inbox/quotes.ts'
import { SMS_PROVIDERS } from '#common/usage/smsPanels.ts'

/**
 * Stands for no particular panel. It matches no panel id, so the lookup below finds nothing and
 * the query goes out without a channel.
 */
const ALL = 'all'
/** So many texts of one sender show. The others stand in the conversation, once it has a record. */
const SHOWN = 5

/** Texts that belong to no record yet. Whoever has an account, and its team, sort them. */
export default function InboundTriageScreen() {
  const t = useText()
  const named = useNamedConversation()
  const [panelId, setPanelId] = useState(ALL)
  const panels = useRecords('SmsPanel', { sort: 'name' }).records
  const { records: inboxes, isLoading: isOpening } = useRecords('CrmInbox')
  // Panels that have an inbox among those read. Somebody may see panels and yet have none of
  // these, and the empty list then says who does the sorting. That waits until the inboxes are
  // loaded, as it would otherwise show for a moment to everybody.
  const own = panels.filter(({ id }) => inboxes.some(({ channel_id }) => channel_id === id))
  // Also undefined when the chosen panel is no longer among them, in which case the list falls
  // back to all panels. With a single panel the choice is not drawn and this stays undefined, so
  // the retrieval below is handed that one directly.
  const panel = own.find(({ id }) => id === panelId)
  // The null values ask for conversations without a record and not hidden. An undefined panel
  // spreads to nothing and adds no condition.
  const { records, isLoading, error, reload, hasMore, loadMore } = useRecords('CrmConversation', {
    query: { channel: 'SMS', record_id: null, is_hidden: null, ...(panel && { channel_id: panel.id }) },
    sort: '-last_at',
    limit: 30,
  })
  return (
    <AppPage>
      <CrmPageHeader
        title={t('Incoming messages')}
        description={t('Review each message and connect it to the correct customer record.')}
      />
      {named && <AssignedConversation id={named} />}
      {own.length > 0 && (
        <div className="flex flex-wrap items-end gap-sm">
          {own.length > 1 && (
            <ChoiceField
              label={t('Panel')}
              value={panelId}
              onChange={setPanelId}
              options={[[ALL, t('All panels')], ...own.map(({ id, name }) => [id, name] as const)]}
            />
          )}
          <Retrieval
            key={panelId}
            panel={panel ?? (own.length === 1 ? own[0] : undefined)}
            inboxOf={id => inboxes.find(({ channel_id }) => channel_id === id)!.id}
          />
        </div>
      )}
      {!records.length && (isLoading || error) ? (
        <UnreadRecords error={error} reload={reload} />
      ) : (
        <>
          <ErrorNotice error={error} onRetry={reload} />
          {!records.length && (
            <AppEmptyState
              illustration={<EmptyListDrawing />}
              title={
                panels.length && !own.length && !isOpening
                  ? t('The owner of an SMS panel and its team sort what comes in there.')
                  : t('No messages awaiting review.')
              }
            />
          )}
          <ul className="grid grid-cols-[minmax(0,1fr)] gap-xl">
            {records.map(conversation => (
              <IncomingTexts key={conversation.id} conversation={conversation} />
            ))}
          </ul>
          {hasMore && (
            <Button size="sm" variant="ghost" busy={isLoading} onClick={loadMore}>
              {t('Load more')}
            </Button>
          )}
        </>
      )}
    </AppPage>
  )
}

/** Notices lead here also after somebody has given the conversation to a record. */
function AssignedConversation({ id }: { id: string }) {
  const t = useText()
  const [conversation] = useRecords('CrmConversation', { query: { id } }).records
  // Without a record on the conversation there is nothing to point to, and the notice stays away.
  // That is the usual case for one that still waits in the list, and also holds while either of
  // the two is loading.
  const { record } = useRecord('CrmRecord', conversation?.record_id, { projection: 'row' })
  if (!record) return null
  return (
    <Notice
      tone="info"
      action={
        <Button variant="link" asChild>
          <Link
            to={createPageUrl('CRM', { section: sectionOfRecord(record.kind), record: record.id, conversation: id })}
          >
            {t('Open')}
          </Link>
        </Button>
      }
    >
      {t('This conversation goes on at “{0}”.', record.title)}
    </Notice>
  )
}

/** What one sender has written, the newest last. */
function IncomingTexts({ conversation }: { conversation: RecordOf<'CrmConversation'> }) {
  const t = useText()
  const { open } = useCrmPage()
  const { language } = useLanguage()
  const personOf = usePersonOf()
  const { id, contact, label, line } = conversation
  // The number stands in for a missing label here. Where both exist, the heading adds the number
  // after the name.
  const name = nameConversation({ label, phone: contact }, language)
  // Sorted newest first so that the limit keeps the latest texts, then turned round for reading.
  // Of seven texts, the query brings 7, 6, 5, 4, 3 and the screen shows 3, 4, 5, 6, 7.
  const { records } = useRecords('CrmMessage', {
    query: { conversation_id: id },
    sort: '-created_date',
    limit: SHOWN,
  })
  /** It leaves this list with its ticket. */
  const makeTicket = () =>
    openTicketOfConversation({
      conversation,
      // The new ticket's id is renamed, as id already means the conversation here.
      onMade: ({ id: record, title }) =>
        toast({
          title: t('“{0}” is a ticket now', title),
          action: <ToastAction onClick={() => open({ section: 'tickets', record })}>{t('Open')}</ToastAction>,
        }),
    })
  // The line number is put between Unicode isolates because it goes into a translated string,
  // where no bdi element can be used. They keep its digits and plus sign in order inside Persian
  // text. A text shows when it was written, or when it was stored if that is not known.
  return (
    <li aria-label={name} className="flex flex-wrap items-start gap-md">
      <div className="min-w-0 flex-1 basis-[240px]">
        <h2 className="font-medium">
          <bdi>{name}</bdi>
          {!!label && !!contact && (
            <>
              {' · '}
              <bdi dir="ltr">{contact}</bdi>
            </>
          )}
        </h2>
        {!!line && <p className="type-caption text-muted">{t('To {0}', `\u2066${line}\u2069`)}</p>}
        <FormerTicket conversation={conversation} />
        {records.toReversed().map(({ id, body, written_at, created_date, created_by, authorship, state }) => (
          <div key={id} className="mt-sm">
            <p dir="auto" className="break-words whitespace-pre-line ltr:text-left rtl:text-right">
              {body}
            </p>
            <p className="type-caption text-muted">
              {authorship === 'STAFF' && (
                <>
                  <bdi>{personOf(created_by).name}</bdi> ·{' '}
                </>
              )}
              <CrmTime value={written_at ?? created_date} /> <SentState state={state} />
            </p>
          </div>
        ))}
      </div>
      <span className="flex flex-wrap gap-xs">
        <Button size="sm" variant="outline" onClick={() => openInboundAssignment({ conversation })}>
          {t('Assign to a record')}
        </Button>
        <Button size="sm" variant="ghost" onClick={makeTicket}>
          {t('New ticket')}
        </Button>
      </span>
    </li>
  )
}

interface RetrievalProps {
  panel?: RecordOf<'SmsPanel'>
  /**
   * Looks up the inbox for a panel. The panel passed along comes from those that were filtered by
   * having an inbox, so the lookup finds one.
   */
  inboxOf: (panel: string) => string
}

/** Fetches what lies at a provider that does not tell us by itself, page by page. */
function Retrieval({ panel, inboxOf }: RetrievalProps) {
  const t = useText()
  // Index of the page to fetch next, where 0 means that there is none to offer. This and the
  // states below belong to one panel: the parent uses the chosen panel as key, so choosing another
  // starts them afresh.
  const [next, setNext] = useState(0)
  const [isRunning, setIsRunning] = useState(false)
  // Undefined until a first page has come in, so that a retrieval that brought nothing can still
  // say 0.
  const [imported, setImported] = useState<number>()
  const [problem, setProblem] = useState<unknown>()
  // False without a panel too. These two cases part below: a panel that is not polled gets an
  // explanation, while no panel leaves the button in place but disabled.
  const isPolled = !!panel && SMS_PROVIDERS[panel.provider].inboundPolling
  async function retrieve(index: number) {
    // Repeats the conditions of the buttons, so that a call without a panel or during a running
    // one does nothing.
    if (!panel || isRunning) return
    setIsRunning(true)
    setProblem(undefined)
    try {
      // The provider's answer names the following page. If page 0 answers with nextIndex 1, a
      // second button appears that fetches page 1; an answer of 0 takes that button away. The
      // first button starts again from 0 at any time.
      const result = await fetchInbox({ inbox_id: inboxOf(panel.id), index })
      setNext(result.nextIndex)
      setImported(result.imported)
    } catch (error) {
      // The index is left as it was, so the same page can be tried again. The earlier count is
      // hidden while there is a problem.
      setProblem(error)
    }
    // Reached after success and failure alike, since the catch above does not throw again.
    setIsRunning(false)
  }
  if (panel && !isPolled)
    return (
      <p className="text-muted">
        {t('This provider receives through a webhook. Configure automatic receiving in SMS panels.')}
      </p>
    )
  return (
    <>
      <Button variant="outline" disabled={!isPolled} busy={isRunning} onClick={() => void retrieve(0)}>
        {t('Retrieve latest messages')}
      </Button>
      {next > 0 && (
        <Button variant="ghost" disabled={isRunning} onClick={() => void retrieve(next)}>
          {t('Retrieve next panel page')}
        </Button>
      )}
      <p className="w-full text-muted">
        {t(
          'Retrieval reads one page from the panel inbox. Restart from the latest page when new messages arrive; repeated messages are not duplicated.',
        )}
      </p>
      {imported !== undefined && !problem && (
        <output className="w-full">
          {imported === 1
            ? t('1 new message received for review.')
            : t('{0} new messages received for review.', imported)}
        </output>
      )}
      {!!problem && (
        <Notice tone="danger" className="w-full">
          {localizeUiError(problem)}
        </Notice>
      )}
    </>
  )
}
