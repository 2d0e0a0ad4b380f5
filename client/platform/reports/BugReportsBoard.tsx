/*
 * Lists the bug reports with four figures, a status filter, a search and a dialog for the report
 * that is opened. One read brings all the reports, and the filter and the search then work on them
 * in the browser. The figures, the table and the dialog are all derived from that one answer on
 * each render, so replacing a row in it updates them together. The dialog hands a changed row
 * back, and it is put into the answer without reading the list again.
 */
import { useState } from 'react'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/platform/copy.ts'
import { platformAdmin } from '#client/platform/data.ts'
import { BugReportDialog } from '#client/platform/reports/BugReportDialog.tsx'
import {
  BUG_REPORT_STATUS_FILTERS,
  type BugReportFilter,
  filterBugReports,
  statusTones,
} from '#client/platform/reports/bugReports.ts'
import { useBugReportTexts } from '#client/platform/reports/useBugReportTexts.ts'
import { RiridaBug } from '#client/ui/icons/RiridaBug.ts'
import { RiridaClock } from '#client/ui/icons/RiridaClock.ts'
import { RiridaPlainPeople } from '#client/ui/icons/RiridaPlainPeople.ts'
import { RiridaRefresh } from '#client/ui/icons/RiridaRefresh.ts'
import { RiridaStatusAlert } from '#client/ui/icons/RiridaStatusAlert.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { AppStat } from '#client/ui/kit/AppStat.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { EmptyState } from '#client/ui/kit/EmptyState.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { RiridaBadge } from '#client/ui/kit/RiridaBadge.tsx'
import { RiridaSearchInput } from '#client/ui/kit/RiridaSearchInput.tsx'
import { SectionHeader } from '#client/ui/kit/SectionHeader.tsx'
import { SegmentedControl } from '#client/ui/kit/SegmentedControl.tsx'
import { FailedDrawing } from '#client/ui/kit/troubleDrawings.tsx'
import { PageLoader } from '#client/ui/loaders/PageLoader.tsx'
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from '#client/ui/table/Table.tsx'
import { formatNumber } from '#common/core/text/numbers.ts'
import type { BugReportRow } from '#common/platform/bugReports.ts'

/** What browsers have told of crashes, for those who mend them. */
export default function BugReportsBoard() {
  // The hooks stand above the early return for loading and failure, because React needs them
  // called in the same order on every render.
  const t = useText()
  const { language } = useLanguage()
  const { statuses, formatBugReportTime, browser } = useBugReportTexts()
  // The read is handed over as a bare function, so it gets no arguments from here; show puts a
  // changed list in the place of the answer.
  const { answer: reports, error, isLoading, reload, show } = useAnswer(platformAdmin.getBugReports)
  // Begins with the open reports, so those already reviewed, resolved or ignored are out of sight
  // until another status is chosen.
  const [filter, setFilter] = useState<BugReportFilter>('open')
  const [search, setSearch] = useState('')
  // Holds the id and not the row: the row is looked up on each render, so the dialog gets the
  // changed status as soon as the list has it.
  const [openId, setOpenId] = useState<string>()

  // The whole page gives way only while there is no list at all. An error that comes beside a list
  // is shown above it by the ErrorNotice further down, and the reports stay readable.
  if (!reports)
    return error ? (
      <AppEmptyState
        illustration={<FailedDrawing />}
        title={t('Bug reports failed to load.')}
        description={localizeUiError(error)}
        action={<Button onClick={reload}>{t('Retry')}</Button>}
      />
    ) : (
      <PageLoader variant="rows" compact label={t('Loading bug reports…')} />
    )

  // Only the table and the count beside the search use this narrowed list; the four figures count
  // all reports, whatever the filter.
  const shown = filterBugReports(reports, filter, search)
  // Searched in all reports and not in those shown. With the filter on open, marking a report as
  // resolved takes its row out of the table, yet its dialog stays. An id that a refresh no longer
  // brings gives undefined, and the dialog goes.
  const open = reports.find(({ id }) => id === openId)
  const number = (value: number) => formatNumber(value, language)
  // An empty email becomes an empty array, which flatMap drops, and the Set counts each address
  // once: two reports from one person and one without an email give 1.
  const affected = new Set(reports.flatMap(({ userEmail }) => userEmail || []))
  // The changed row is laid over the old one, so fields that the server left out of its answer are
  // kept. The row also keeps its place in the list, and an id that is not there changes nothing.
  const replace = (changed: BugReportRow) =>
    show({ answer: reports.map(report => (report.id === changed.id ? { ...report, ...changed } : report)) })
  // The latest crash is taken from the first report, which relies on the list arriving with the
  // newest first; for an empty list the time is undefined and the texts have a word for that. It
  // shows when the report was received, while the table prefers the time of the crash and falls
  // back to the receipt. A viewport without a width leaves out its second line, where 0x0 would
  // say nothing. The key on the dialog gives each report a fresh one, so busy buttons and a read
  // record do not pass from one to the next.
  return (
    <>
      <SectionHeader
        title={t('Bug reports')}
        description={t('Crashes that people have met, with what their browser knew of them.')}
        action={
          <Button variant="outline" busy={isLoading} onClick={reload}>
            <RiridaRefresh size={16} />
            {t('Refresh')}
          </Button>
        }
      />
      <ErrorNotice error={error} onRetry={reload} />
      <div className="grid grid-cols-2 gap-lg md:grid-cols-4">
        <AppStat icon={RiridaBug} label={t('All reports')} value={number(reports.length)} />
        <AppStat
          icon={RiridaStatusAlert}
          tone="danger"
          label={t('Open reports')}
          value={number(reports.filter(({ status }) => status === 'open').length)}
        />
        <AppStat icon={RiridaPlainPeople} tone="info" label={t('People affected')} value={number(affected.size)} />
        <AppStat
          icon={RiridaClock}
          tone="warning"
          label={t('Latest crash')}
          value={formatBugReportTime(reports[0]?.receivedAt)}
        />
      </div>
      <div className="flex flex-wrap items-center gap-md">
        <SegmentedControl
          size="sm"
          ariaLabel={t('Status')}
          value={filter}
          onValueChange={setFilter}
          options={BUG_REPORT_STATUS_FILTERS.map(value => ({ value, label: statuses[value] }))}
        />
        <RiridaSearchInput
          value={search}
          aria-label={t('Search person, page, message, browser…')}
          placeholder={t('Search person, page, message, browser…')}
          className="w-auto flex-[0_1_320px]"
          onChange={event => setSearch(event.target.value)}
        />
        <output className="ms-auto type-caption text-muted">
          {t('{0} of {1} reports', shown.length, reports.length)}
        </output>
      </div>
      {shown.length ? (
        <Table>
          <TableHeader>
            <TableRow>
              <TableHead>{t('Status')}</TableHead>
              <TableHead>{t('Person')}</TableHead>
              <TableHead>{t('Page')}</TableHead>
              <TableHead>{t('Message')}</TableHead>
              <TableHead>{t('Browser')}</TableHead>
              <TableHead>{t('IP address')}</TableHead>
              <TableHead>{t('Happened')}</TableHead>
              <TableHead>
                <span className="sr-only">{t('Actions')}</span>
              </TableHead>
            </TableRow>
          </TableHeader>
          <TableBody>
            {shown.map(report => (
              <TableRow key={report.id}>
                <TableCell>
                  <RiridaBadge tone={statusTones[report.status]}>{statuses[report.status]}</RiridaBadge>
                </TableCell>
                <TableCell>
                  <TwoLines first={report.userEmail || t('Unknown')} second={report.userRole || report.userStatus} />
                </TableCell>
                <TableCell>
                  <TwoLines first={report.page || t('Unknown')} />
                </TableCell>
                <TableCell>
                  <TwoLines first={report.errorName} second={report.errorMessage} />
                </TableCell>
                <TableCell>
                  <TwoLines
                    first={browser(report)}
                    second={report.viewport.width ? `${report.viewport.width}x${report.viewport.height}` : ''}
                  />
                </TableCell>
                <TableCell>
                  <span dir="ltr">{report.ipAddress || t('Unknown')}</span>
                </TableCell>
                <TableCell className="whitespace-nowrap">
                  {formatBugReportTime(report.occurredAt || report.receivedAt)}
                </TableCell>
                <TableCell>
                  <Button variant="outline" size="sm" onClick={() => setOpenId(report.id)}>
                    {t('View')}
                  </Button>
                </TableCell>
              </TableRow>
            ))}
          </TableBody>
        </Table>
      ) : (
        <EmptyState
          icon={RiridaBug}
          title={t('No reports here')}
          description={t('Nothing has crashed that fits. Choose another status, or search for something else.')}
        />
      )}
      {open && <BugReportDialog key={open.id} report={open} onChange={replace} onClose={() => setOpenId(undefined)} />}
    </>
  )
}

/** What browsers say is written from left to right in every language. */
const TwoLines = ({ first, second }: { first: string; second?: string }) => (
  <div className="min-w-0">
    <div dir="auto" className="line-clamp-1 max-w-[320px] break-all">
      {first}
    </div>
    {second && (
      <div dir="auto" className="line-clamp-1 max-w-[320px] type-caption break-all text-muted">
        {second}
      </div>
    )}
  </div>
)
