/*
 * Shows the list of guidance with search, unit and retired filters, and beside it the details of
 * the guidance that is open. The filters live in the component's state, whereas the open guidance
 * is named by the address and read with a query of its own. Choosing a row rewrites the address,
 * which leads to that query and then to the detail pane. People with the configure capability also
 * get the publication staff and may publish from the details.
 */
import '#client/crm/foundation/shared/CrmSplit.css'
import '#client/crm/knowledge/knowledge.css'
import { useState } from 'react'
import { useSearchParams } from 'react-router'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useActiveWorkspaceId } from '#client/core/session/useActiveWorkspaceId.ts'
import { useMinute } from '#client/core/text/clock.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { CrmPageHeader } from '#client/crm/foundation/shared/CrmPageHeader.tsx'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'
import { useText } from '#client/crm/knowledge/copy.ts'
import { CrmKnowledgePublicationStaff } from '#client/crm/knowledge/CrmKnowledgePublicationStaff.tsx'
import { openKnowledgeEditor } from '#client/crm/knowledge/data.ts'
import { GuidanceDetail } from '#client/crm/knowledge/GuidanceDetail.tsx'
import { useKnowledgeScope } from '#client/crm/knowledge/useKnowledgeScope.ts'
import { useSettled } from '#client/ui/command/useSettled.ts'
import { RiridaExternal } from '#client/ui/icons/RiridaExternal.ts'
import { RiridaPlainDocs } from '#client/ui/icons/RiridaPlainDocs.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Chip } from '#client/ui/kit/Chip.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { EmptyListDrawing } from '#client/ui/kit/drawings.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { RiridaBadge } from '#client/ui/kit/RiridaBadge.tsx'
import { RiridaSearchInput } from '#client/ui/kit/RiridaSearchInput.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { utcDayOf } from '#common/core/days.ts'
import { pickLanguageText } from '#common/core/text/language.ts'
import { titleOfCrmSection } from '#common/crm/foundation/sections.ts'
import { knowledgeStatus } from '#common/crm/knowledge/knowledgeStatus.ts'

/** With fewer nobody has to search. */
const MANY = 8

/** The documents by which tickets are answered, and what of them everybody may read. */
export default function SupportKnowledge() {
  const t = useText()
  const { language } = useLanguage()
  // Access can be absent, and then the optional chaining below hides the publication staff and
  // makes mayPublish false.
  const { access } = useCrmGate()
  const workspaceId = useActiveWorkspaceId()
  // The open guidance sits in the address, so a reload or a copied address opens the same one.
  const [address, setAddress] = useSearchParams()
  const [typed, setTyped] = useState('')
  const [unit, setUnit] = useState('')
  const [isRetired, setIsRetired] = useState(false)
  // The field shows typed as it is, and the query gets the trimmed and settled text, so " refund "
  // searches for "refund" and spaces alone count as no search.
  const text = useSettled(typed.trim())
  const { units, queueNames } = useKnowledgeScope()
  // Retired guidance and the rest are never listed together, since is_retired is set either way.
  // Spreading an empty unit adds no key, so "all units" means no condition on unit_ids.
  const { records, isLoading, error, hasMore, loadMore, reload } = useRecords('CrmKnowledge', {
    query: { is_retired: isRetired, ...(unit && { unit_ids: unit as never }) },
    text,
    sort: 'title',
  })
  // One record is enough to learn whether anything is retired at all, which decides if the filter
  // chip is offered. This query ignores search and unit, so the chip does not come and go with
  // them.
  const { records: retired } = useRecords('CrmKnowledge', { query: { is_retired: true }, limit: 1 })
  const open = address.get('guidance') ?? ''
  // Read by id and apart from the list, so the details stay open when a filter or an unloaded page
  // leaves that guidance out. Without an id the query is null. The result is an array of at most
  // one record, and its length also sets data-open for the layout.
  const { records: opened } = useRecords('CrmKnowledge', open ? { query: { id: open } } : null)
  // One time in ISO form for all rows, so that each badge is judged against the same minute. The
  // rows hand knowledgeStatus their remaining fields as review, together with expires_at.
  const now = new Date(useMinute() * 60_000).toISOString()
  // Copies the address first, so other parameters survive. An empty id removes the parameter and
  // thereby closes the details. The router adds a history entry by default, so going back returns
  // to the guidance that was open before.
  function choose(id: string) {
    const next = new URLSearchParams(address)
    if (id) next.set('guidance', id)
    else next.delete('guidance')
    setAddress(next)
  }
  // Says that an empty list may be due to a filter. It keeps the search tools in place when a
  // search finds nothing, and it chooses between a short line and the full empty state. Typing a
  // word without hits therefore gives "No guidance has these words." and not the invitation to
  // register a first document.
  const isNarrowed = !!text || !!unit || isRetired
  // Built once for two places: the header shows it when records are listed, the empty state when
  // there are none and nothing is narrowed.
  const add = (
    <Button variant="secondary" onClick={() => openKnowledgeEditor({})}>
      <RiridaPlus size={16} aria-hidden />
      {t('Add guidance')}
    </Button>
  )
  // The order of the cases matters. Waiting or failing without records comes first, so that nobody
  // is told the list is empty before it was read. With records the list stays, and an error
  // appears above it. The chip is also kept while isRetired is on, as otherwise there would be no
  // way back once no retired guidance is left.
  return (
    <main className="crm-split" data-open={opened.length > 0 || undefined}>
      <div className="crm-split-main">
        <CrmPageHeader
          title={pickLanguageText(language, ...titleOfCrmSection('knowledge'))}
          actions={
            <>
              <a
                className="rd-icon-button rd-touch"
                href={`/Knowledge/${encodeURIComponent(workspaceId ?? '')}`}
                target="_blank"
                rel="noopener noreferrer"
                aria-label={t('Open public knowledge')}
                data-tooltip={t('Open public knowledge')}
              >
                <RiridaExternal size={16} />
              </a>
              {records.length > 0 && add}
            </>
          }
        />
        {(records.length > MANY || isNarrowed || units.length > 0) && (
          <div className="knowledge-tools">
            <RiridaSearchInput
              aria-label={t('Find guidance')}
              placeholder={t('Find guidance')}
              maxLength={120}
              value={typed}
              onChange={event => setTyped(event.target.value)}
            />
            {units.length > 0 && (
              <ChoiceField
                label={t('Organization units')}
                value={unit || 'all'}
                onChange={next => setUnit(next === 'all' ? '' : next)}
                options={[['all', t('All')], ...units.map(({ id, name }) => [id, name] as const)]}
              />
            )}
          </div>
        )}
        {!records.length && (isLoading || error) ? (
          <UnreadRecords error={error} reload={reload} />
        ) : records.length ? (
          <section aria-label={t('Guidance')}>
            <ErrorNotice error={error} onRetry={reload} />
            <div className="knowledge-row knowledge-head" aria-hidden>
              <span />
              <span>{t('Guidance')}</span>
              <span />
              <span>{t('Queue')}</span>
              <span>{t('Expires')}</span>
            </div>
            <ul>
              {records.map(({ id, title, queue_ids, expires_at, ...review }) => (
                <li key={id}>
                  <button
                    type="button"
                    className="knowledge-row"
                    aria-current={id === open || undefined}
                    onClick={() => choose(id)}
                  >
                    <RiridaPlainDocs size={14} aria-hidden />
                    <bdi>{title}</bdi>
                    <span>
                      {knowledgeStatus({ expires_at, ...review }, now) === 'REVIEW_REQUIRED' && (
                        <RiridaBadge tone="warning">{t('Review required')}</RiridaBadge>
                      )}
                    </span>
                    <span dir="auto">{queueNames(queue_ids).join(' · ')}</span>
                    <CrmTime dateOnly value={utcDayOf(expires_at)} />
                  </button>
                </li>
              ))}
            </ul>
            {hasMore && (
              <Button variant="ghost" size="sm" busy={isLoading} onClick={loadMore}>
                {t('More guidance')}
              </Button>
            )}
          </section>
        ) : isNarrowed ? (
          <p className="text-muted">{text ? t('No guidance has these words.') : t('No guidance here.')}</p>
        ) : (
          <AppEmptyState
            illustration={<EmptyListDrawing />}
            title={t('No guidance yet')}
            description={t(
              'Register documents that answer what customers ask: agents then find them beside their tickets.',
            )}
            action={add}
          />
        )}
        {(retired.length > 0 || isRetired) && (
          <Chip className="self-start" aria-pressed={isRetired} onClick={() => setIsRetired(!isRetired)}>
            {t('Retired')}
          </Chip>
        )}
        {access?.capabilities.configure && <CrmKnowledgePublicationStaff />}
      </div>
      {opened.map(guidance => (
        <GuidanceDetail
          key={guidance.id}
          guidance={guidance}
          mayPublish={!!access?.capabilities.configure}
          onClose={() => choose('')}
        />
      ))}
    </main>
  )
}
