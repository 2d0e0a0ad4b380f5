/*
 * Shows which CRM records a resource from elsewhere is connected with, in a form that depends on
 * their number. A store made once per mounted component reads the pages of records and follows
 * changes, and the component redraws from its state. Refused access and an empty result show
 * nothing, a failed first load shows a button to try again, one record becomes a direct link, and
 * several open in a popover that can load more.
 */
import '#client/crm/links/links.css'
import '#client/ui/kit/Chip.css'
import { useState, useSyncExternalStore } from 'react'
import { Link } from 'react-router'
import { createLivePages } from '#client/core/data/createLivePages.ts'
import { isRefusedAccess } from '#client/core/http/requestErrors.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/links/copy.ts'
import { resourceRecords } from '#client/crm/links/data.ts'
import type { Slots } from '#client/ui/frame/Slot.tsx'
import { RiridaHandshake } from '#client/ui/icons/RiridaHandshake.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Chip } from '#client/ui/kit/Chip.tsx'
import { Popover, PopoverContent, PopoverTrigger } from '#client/ui/kit/Popover.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import type { LinkedRecord } from '#common/crm/links/functions.ts'
import { recordKindLabel } from '#common/crm/records/recordLabels.ts'
import { sectionOfRecord } from '#common/crm/records/records.ts'

/**
 * The section follows from the kind of the record, so links of one list may lead to different
 * sections.
 */
const addressOf = ({ id, kind }: LinkedRecord) => createPageUrl('CRM', { section: sectionOfRecord(kind), record: id })

/** One record is a link, and of several people choose. There is nothing to see of none. */
export default function ConnectedRecords({ sourceEntity, sourceId, onNavigate }: Slots['ConnectedCrmRecords']) {
  const t = useText()
  const { language } = useLanguage()
  // The initializer runs once per mount, so the pages are neither created nor read anew at each
  // render. The source is fixed by that: to show another resource, the component has to be mounted
  // again, for example with another key. followRecords stands further down as a const, which works
  // because this runs only after the module has been evaluated.
  const [pages] = useState(() => followRecords({ source_entity: sourceEntity, source_id: sourceId }))
  // The store keeps the records outside React, and each change of its state redraws the component.
  const { records, hasMore, isLoading, error } = useSyncExternalStore(pages.subscribe, pages.getState)
  // Undefined without records, which the branches below use as their test for an empty list.
  const [first] = records
  const name = t('Customer records')
  // The kind, a word if the record is archived, and the customer's name. It is the tooltip of a
  // single link and the small line under each title in the list.
  const factsOf = ({ kind, archived_at, customer_name }: LinkedRecord) =>
    joinFacts([recordKindLabel(kind, language), archived_at && t('Archived'), customer_name])

  // Comes before the other branches, because somebody without access would otherwise get a button
  // to try again that can only fail, or records from before the refusal.
  if (isRefusedAccess(error)) return null
  // Only an error shows here. While the first page loads, or when there are no records, nothing is
  // drawn, so the space does not flicker for the many resources without a connection.
  if (!first)
    return (
      error && (
        <RiridaIconButton label={t('Connections could not load. Try again.')} onClick={pages.reload}>
          <RiridaHandshake size={16} />
        </RiridaIconButton>
      )
    )
  // With a single record a popover would only add a click. The visible text is the title alone, so
  // the label puts the general name before it.
  if (records.length === 1)
    return (
      <Link
        to={addressOf(first)}
        className="rd-chip customer-records-link"
        aria-label={`${name}: ${first.title}`}
        data-tooltip={factsOf(first)}
        onClick={onNavigate}
      >
        <RiridaHandshake size={16} />
        <bdi>{first.title}</bdi>
      </Link>
    )
  // The number is left out while there is more to load: with 20 records read and others waiting, a
  // count of 20 would be wrong. It appears once the last page is in.
  return (
    <Popover>
      <PopoverTrigger>
        <Chip count={hasMore ? undefined : records.length} className="customer-records-link">
          <RiridaHandshake size={16} />
          <span>{name}</span>
        </Chip>
      </PopoverTrigger>
      <PopoverContent align="end" aria-label={name} className="customer-records-list">
        <ul>
          {records.map(record => (
            <li key={record.id}>
              <Link to={addressOf(record)} onClick={onNavigate}>
                <bdi>{record.title}</bdi>
                <small dir="auto">{factsOf(record)}</small>
              </Link>
            </li>
          ))}
        </ul>
        {hasMore && (
          <Button variant="ghost" size="sm" busy={isLoading} onClick={pages.loadMore}>
            {t('Load more')}
          </Button>
        )}
      </PopoverContent>
    </Popover>
  )
}

/** Whoever connects it with a record has the server tell of it. What it belongs to may change its name. */
const followRecords = (source: Pick<Parameters<typeof resourceRecords>[0], 'source_entity' | 'source_id'>) =>
  createLivePages(
    after => resourceRecords({ ...source, after, __fresh: true }),
    ({ id }, records) => id === source.source_id || records.some(record => record.id === id),
  )
