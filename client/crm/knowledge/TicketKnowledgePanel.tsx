/*
 * Lists the guidance for a ticket's queue inside the record, and unfolds one entry at a time to
 * preview its document. The panel reads the list and keeps the chosen id, while OpenGuidance loads
 * the source and the ticket's connected work when its row is opened. From there a person who can
 * edit may open the dialog that connects the two, provided the guidance is active and not yet
 * linked.
 */
import '#client/crm/knowledge/knowledge.css'
import { useState } from 'react'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useMinute } from '#client/core/text/clock.ts'
import { useText } from '#client/crm/knowledge/copy.ts'
import { openKnowledgeLink, recordResources } from '#client/crm/knowledge/data.ts'
import { KnowledgeSourcePreview } from '#client/crm/knowledge/KnowledgeSourcePreview.tsx'
import { useKnowledgeSource } from '#client/crm/knowledge/useKnowledgeSource.ts'
import { RecordBlock } from '#client/crm/records/shared/RecordBlock.tsx'
import type { RecordSectionProps } from '#client/crm/records/shared/RecordSection.ts'
import { useSettled } from '#client/ui/command/useSettled.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { RiridaBadge } from '#client/ui/kit/RiridaBadge.tsx'
import { RiridaSearchInput } from '#client/ui/kit/RiridaSearchInput.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { knowledgeStatus } from '#common/crm/knowledge/knowledgeStatus.ts'

/** With fewer nobody has to search. */
const MANY = 5

/** The documents by which a ticket of this queue can be answered, as far as the person may open them. */
export default function TicketKnowledgePanel({ record, canEdit }: RecordSectionProps) {
  const t = useText()
  const [typed, setTyped] = useState('')
  // Holds a single id, so opening one row closes another, and a click on the open row sets it back
  // to empty.
  const [chosen, setChosen] = useState('')
  const text = useSettled(typed.trim())
  const { queue_id } = record
  // A ticket without a queue passes null in place of a query. Otherwise up to 20 entries that
  // aren't retired are asked for, sorted by title.
  const { records, isLoading, error, hasMore, loadMore, reload } = useRecords(
    'CrmKnowledge',
    queue_id ? { query: { queue_ids: queue_id as never, is_retired: false }, text, sort: 'title', limit: 20 } : null,
  )
  // Handed on to OpenGuidance, so the badge of a row and its connect button follow the same time.
  const now = new Date(useMinute() * 60_000).toISOString()
  // Loading, a failure or a search can each leave the list without records, so all three are ruled
  // out before the heading says that the queue has no guidance. The number in the heading has a
  // similar rule: 7 loaded entries show 7, but with more to load or a search running it is left
  // out, because it would not be the total.
  const isEmpty = !records.length && !isLoading && !error && !text
  return (
    <RecordBlock
      isWaiting={isLoading && !records.length && !text}
      title={t('Knowledge for this ticket')}
      count={
        isEmpty ? (
          <span className="max-md:hidden">{t('No current accessible guidance for this queue.')}</span>
        ) : (
          !hasMore && !text && records.length
        )
      }
    >
      <ErrorNotice error={error} onRetry={reload} />
      {(records.length > MANY || !!typed) && (
        <RiridaSearchInput
          aria-label={t('Find guidance')}
          placeholder={t('Find guidance')}
          maxLength={120}
          value={typed}
          onChange={event => setTyped(event.target.value)}
        />
      )}
      {!!text && !records.length && !isLoading && <p className="text-muted">{t('No guidance has these words.')}</p>}
      {records.length > 0 && (
        <ul>
          {records.map(guidance => (
            <li key={guidance.id}>
              <button
                type="button"
                className="knowledge-row knowledge-row--ticket"
                aria-expanded={guidance.id === chosen}
                onClick={() => setChosen(guidance.id === chosen ? '' : guidance.id)}
              >
                <bdi>{guidance.title}</bdi>
                {knowledgeStatus(guidance, now) !== 'ACTIVE' && (
                  <RiridaBadge tone="warning">{t('Review required')}</RiridaBadge>
                )}
              </button>
              {guidance.id === chosen && <OpenGuidance {...{ guidance, record, canEdit, now }} />}
            </li>
          ))}
        </ul>
      )}
      {hasMore && (
        <Button variant="ghost" size="sm" busy={isLoading} onClick={loadMore}>
          {t('More guidance')}
        </Button>
      )}
    </RecordBlock>
  )
}

/**
 * Mounted while its row is open, so closing and opening a row begins its reads anew.
 */
function OpenGuidance({
  guidance,
  record,
  canEdit,
  now,
}: RecordSectionProps & { guidance: RecordOf<'CrmKnowledge'>; now: string }) {
  const t = useText()
  const { doc_id } = guidance
  const { answer: source, error, reload } = useKnowledgeSource(doc_id)
  // Matches on the ticket's own id, because the list of connected work belongs to the ticket and
  // not to the guidance.
  const { answer: work } = useAnswer(
    () => recordResources({ record_id: record.id, __fresh: true }),
    ({ id }) => id === record.id,
  )
  // Stays undefined until the work has arrived. The button below therefore also asks for work
  // itself; without that it would be offered for a moment on a document that is already connected.
  // An empty list gives false, and the button can appear.
  const isLinked = work?.some(({ entity_id }) => entity_id === doc_id)
  // The source decides whether anything is drawn: an error with a retry, or a waiting row. The
  // connected work may come later, and until then the preview stands without notice or button.
  if (!source) return error ? <ErrorNotice error={error} onRetry={reload} /> : <WaitingRows className="h-row" />
  return (
    <div className="flex flex-col items-start gap-md pb-lg">
      <KnowledgeSourcePreview doc_id={doc_id} source={source} guidance={guidance} />
      {isLinked ? (
        <Notice tone="success">{t('This original document is already in the ticket’s connected work.')}</Notice>
      ) : (
        !!work &&
        canEdit &&
        knowledgeStatus(guidance, now) === 'ACTIVE' && (
          <Button variant="outline" onClick={() => openKnowledgeLink({ guidance, record })}>
            {t('Review and connect guidance')}
          </Button>
        )
      )}
    </div>
  )
}
