import '#client/crm/inquiries/discovery.css'
import { useMemo, useState, useSyncExternalStore } from 'react'
import { Link } from 'react-router'
import { createLivePages } from '#client/core/data/createLivePages.ts'
import { useTaskBackground } from '#client/core/tasks/useTaskBackground.ts'
import { useText } from '#client/crm/inquiries/copy.ts'
import { inquiries } from '#client/crm/inquiries/data.ts'
import { searchResultPath } from '#client/shell/shared/searchResultPath.ts'
import { useSettled } from '#client/ui/command/useSettled.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { RiridaSearchInput } from '#client/ui/kit/RiridaSearchInput.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'
import { markWords } from '#common/core/markWords.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import { DISCOVERY_CHOICES, type DiscoverySource } from '#common/crm/inquiries/discoverySources.ts'
import type { SearchResult } from '#common/search/results.ts'

const ALL = 'ALL'

function useSourceNames(): Record<DiscoverySource, string> {
  const t = useText()
  return {
    CrmCustomer: t('Customers'),
    CrmRecord: t('Customer records'),
    CrmNote: t('Record notes'),
    Task: t('Tasks'),
    Doc: t('Documents'),
    Comment: t('Task comments'),
    DocComment: t('Document comments'),
    Meeting: t('Meetings'),
    ChatMessage: t('Chat messages'),
    CallTranscript: t('Meeting transcripts'),
    TaskFile: t('Task files'),
  }
}

/** Looks for words in all that the person may read in this workspace, and leads to where it stands. */
export function DiscoverySearch() {
  const t = useText()
  const names = useSourceNames()
  const [typed, setTyped] = useState('')
  const [source, setSource] = useState<DiscoverySource | typeof ALL>(ALL)
  const text = useSettled(typed.trim())
  return (
    <search aria-label={t('Search original content')}>
      <div className="discovery-fields">
        <RiridaSearchInput
          aria-label={t('Search permitted original content')}
          placeholder={t('Search permitted original content')}
          maxLength={300}
          value={typed}
          onChange={event => setTyped(event.target.value)}
        />
        <Select value={source} onValueChange={value => setSource(value as typeof source)}>
          <SelectTrigger aria-label={t('Source')}>
            <SelectValue />
          </SelectTrigger>
          <SelectContent>
            <SelectItem value={ALL}>{t('All permitted sources')}</SelectItem>
            {DISCOVERY_CHOICES.map(each => (
              <SelectItem key={each} value={each}>
                {names[each]}
              </SelectItem>
            ))}
          </SelectContent>
        </Select>
      </div>
      {text && <Results key={`${source} ${text}`} text={text} source={source === ALL ? undefined : source} />}
    </search>
  )
}

function Results({ text, source }: { text: string; source?: DiscoverySource }) {
  const t = useText()
  const names = useSourceNames()
  const taskModalBackground = useTaskBackground()
  const pages = useMemo(() => findOriginals(text, source), [text, source])
  const { records, isLoading, error, hasMore } = useSyncExternalStore(pages.subscribe, pages.getState)
  return (
    <>
      <ErrorNotice error={error} onRetry={pages.reload} />
      {!records.length && isLoading && <WaitingRows className="h-row" />}
      {!records.length && !isLoading && !error && (
        <output className="block text-muted">{t('No permitted matches.')}</output>
      )}
      <ul className="discovery-results">
        {records.map(result => (
          <li key={result.id}>
            <Link
              to={searchResultPath(result)}
              state={result.entity === 'Task' ? { taskModalBackground } : undefined}
              dir="auto"
              className="truncate ltr:text-left rtl:text-right"
            >
              <Marked text={result.title} search={text} />
            </Link>
            <small className="truncate">
              {joinFacts([names[result.entity as DiscoverySource], result.author, result.scope])}
            </small>
            {result.snippet && (
              <p dir="auto" className="ltr:text-left rtl:text-right">
                <Marked text={result.snippet} search={text} />
              </p>
            )}
          </li>
        ))}
      </ul>
      {hasMore && (
        <Button variant="ghost" size="sm" busy={isLoading} onClick={pages.loadMore}>
          {t('Next results')}
        </Button>
      )}
    </>
  )
}

const Marked = ({ text, search }: { text: string; search: string }) =>
  markWords(text, search).map(({ text, isMatch }, at) => (isMatch ? <mark key={at}>{text}</mark> : text))

/** What changes meanwhile does not move the others away from under somebody's finger. */
const findOriginals = (text: string, source?: DiscoverySource) =>
  createLivePages(
    async after => {
      const page = await inquiries.discoverySearch({ text, source, after })
      return { ...page, rows: page.rows.map((row: SearchResult) => ({ ...row, id: `${row.entity}:${row.entity_id}` })) }
    },
    () => false,
  )
