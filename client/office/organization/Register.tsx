import { useEffect, useRef, useState } from 'react'
import { Link } from 'react-router'
import { downloadBlob } from '#client/core/files/downloads.ts'
import { isAbortError } from '#client/core/http/requestErrors.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useText } from '#client/office/organization/copy.ts'
import { HistoricalReferenceImport } from '#client/office/organization/HistoricalReferenceImport.tsx'
import type { Organization } from '#client/office/organization/useOrganization.ts'
import { organizationApi } from '#client/office/organizationApi.ts'
import { OfficialNumber } from '#client/office/shared/OfficialNumber.tsx'
import { recordAddress } from '#client/office/shared/recordAddress.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaReceipt } from '#client/ui/icons/RiridaReceipt.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { EmptyState } from '#client/ui/kit/EmptyState.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { RiridaSearchInput } from '#client/ui/kit/RiridaSearchInput.tsx'
import { PageLoader } from '#client/ui/loaders/PageLoader.tsx'
import { findProfiles, personName } from '#client/ui/people/personProfile.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from '#client/ui/table/Table.tsx'
import { BYTE_ORDER_MARK, toCsvText } from '#common/core/toCsvText.ts'
import type { RegisteredReference } from '#common/office/functions.ts'

/** Whoever types is not asked after each letter. */
const PAUSE_MS = 200

interface Page {
  items: RegisteredReference[]
  cursor: string
}

/** At least so many of the newest that fit, and where to go on. */
async function readNewest(
  wanted: { workspace_id: string; search: string; __signal: AbortSignal },
  count: number,
): Promise<Page> {
  const page: Page = { items: [], cursor: '' }
  do {
    const next = await organizationApi.searchRegistry({ ...wanted, cursor: page.cursor || undefined, __fresh: true })
    page.items.push(...next.items)
    page.cursor = next.cursor
  } while (page.cursor && page.items.length < count)
  return page
}

/** All official numbers that were given out, and what for. */
export function Register({ organization }: { organization: Organization }) {
  const t = useText()
  const { formatDate } = useDates()
  const { everybody } = useMemberDirectory()
  const { workspaceId, series, config, capabilities, reload } = organization
  const [search, setSearch] = useState('')
  const [page, setPage] = useState<Page>()
  const [problem, setProblem] = useState<unknown>()
  const [isLoadingMore, setIsLoadingMore] = useState(false)

  const shown = useRef({ search, count: 0 })
  // The series come anew with each number that is given out: whoever has read on stays where they are.
  useEffect(() => {
    const reading = new AbortController()
    const timer = setTimeout(() => {
      const count = shown.current.search === search ? shown.current.count : 0
      readNewest({ workspace_id: workspaceId, search, __signal: reading.signal }, count).then(
        answer => {
          if (reading.signal.aborted) return
          shown.current = { search, count: answer.items.length }
          setPage(answer)
          setProblem(undefined)
        },
        error => isAbortError(error, reading.signal) || setProblem(error),
      )
    }, PAUSE_MS)
    return () => {
      clearTimeout(timer)
      reading.abort()
    }
  }, [workspaceId, search, series])

  async function loadMore({ items, cursor }: Page) {
    setIsLoadingMore(true)
    try {
      const next = await organizationApi.searchRegistry({ workspace_id: workspaceId, search, cursor })
      shown.current.count = items.length + next.items.length
      setPage({ ...next, items: [...items, ...next.items] })
    } catch (error) {
      setProblem(error)
    }
    setIsLoadingMore(false)
  }

  /** All that fits, as a file for other programs. */
  async function download() {
    const found: RegisteredReference[] = []
    let cursor: string | undefined
    do {
      const next = await organizationApi.searchRegistry({ workspace_id: workspaceId, search, cursor, __fresh: true })
      found.push(...next.items)
      cursor = next.cursor
    } while (cursor)
    const head = [
      t('Number'),
      t('Registered'),
      t('Subject'),
      t('Status'),
      t('Numbering series'),
      t('Issued'),
      t('By'),
      t('Source'),
    ]
    const rows = found.map(({ number, title, subject, voided, seriesId, issued_at, issued_by, provenance }) => [
      number,
      title,
      subject,
      sayVoided(voided),
      seriesName(seriesId),
      issued_at,
      issued_by,
      provenance,
    ])
    await downloadBlob(
      new Blob([BYTE_ORDER_MARK + toCsvText([head, ...rows])], { type: 'text/csv;charset=utf-8' }),
      'register.csv',
    )
  }

  const sayVoided = (voided: RegisteredReference['voided']) =>
    voided && [t('Voided'), voided.reason].filter(Boolean).join(': ')
  const seriesName = (id: string) => series.find(each => each.id === id)?.name
  const nameOf = (email: string) => personName(findProfiles(everybody, [email])[0]!)
  const isEmpty = page && !page.items.length && !search.trim()
  return (
    <>
      {config.procedure.instructions && (
        <p dir="auto" className="whitespace-pre-wrap text-muted ltr:text-left rtl:text-right">
          {config.procedure.instructions}
        </p>
      )}
      <div className="flex flex-wrap items-center gap-md">
        {!isEmpty && (
          <RiridaSearchInput
            value={search}
            aria-label={t('Search the register')}
            placeholder={t('Search the register')}
            className="w-auto flex-[0_1_280px]"
            onChange={event => setSearch(event.target.value)}
          />
        )}
        <span className="ms-auto flex flex-wrap gap-sm">
          {!!page?.items.length && (
            <Button
              variant="outline"
              onClick={() => void attempt(download, { failed: t('The register was not downloaded') })}
            >
              {t('Download')}
            </Button>
          )}
          {capabilities.numbering && config.enabled && series.length > 0 && (
            <HistoricalReferenceImport workspaceId={workspaceId} series={series} onComplete={reload} />
          )}
        </span>
      </div>
      <ErrorNotice error={problem} />
      {!page && !problem && <PageLoader variant="rows" compact />}
      {isEmpty && (
        <EmptyState
          icon={RiridaReceipt}
          title={t('No numbers were given out yet')}
          description={t('Tasks and forms get one in a field of the type “Official registration number”.')}
        />
      )}
      {page && !page.items.length && !isEmpty && (
        <p className="text-muted">{t('Nothing in the register fits. Try another number or title.')}</p>
      )}
      {page && page.items.length > 0 && (
        <Table>
          <TableHeader>
            <TableRow>
              <TableHead>{t('Number')}</TableHead>
              <TableHead>{t('Registered')}</TableHead>
              <TableHead>{t('Numbering series')}</TableHead>
              <TableHead>{t('Issued')}</TableHead>
              <TableHead>{t('By')}</TableHead>
            </TableRow>
          </TableHeader>
          <TableBody>
            {page.items.map(
              ({
                id,
                number,
                entity,
                record_id,
                title,
                subject,
                voided,
                seriesId,
                issued_at,
                issued_by,
                provenance,
              }) => (
                <TableRow key={id}>
                  <TableCell>
                    <OfficialNumber>{number}</OfficialNumber>
                  </TableCell>
                  <TableCell>
                    {title ? (
                      <Link to={recordAddress(entity, record_id)} className="hover:underline">
                        <bdi>{title}</bdi>
                      </Link>
                    ) : (
                      <span className="text-muted">{t('Deleted, or not visible to you')}</span>
                    )}
                    {subject && <bdi className="block text-muted">{subject}</bdi>}
                    {voided && <bdi className="block text-danger">{sayVoided(voided)}</bdi>}
                  </TableCell>
                  <TableCell>
                    <bdi>{seriesName(seriesId)}</bdi>
                  </TableCell>
                  <TableCell title={provenance}>{formatDate(issued_at)}</TableCell>
                  <TableCell>
                    <bdi>{issued_by && nameOf(issued_by)}</bdi>
                  </TableCell>
                </TableRow>
              ),
            )}
          </TableBody>
        </Table>
      )}
      {page?.cursor && (
        <Button variant="outline" className="self-center" busy={isLoadingMore} onClick={() => void loadMore(page)}>
          {t('Show more')}
        </Button>
      )}
    </>
  )
}
