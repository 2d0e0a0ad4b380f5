/*
 * Shows one bug report in a dialog and lets an operator change its status. The facts at the top
 * come from the row that the caller already holds, so they are there at once, while the stacks and
 * the context come from a second read by id. A status change goes to the server first, and the
 * answered row is then handed to the caller, whose new report prop brings the new badge. The
 * dialog keeps no copy of the row itself.
 */
import './BugReportDialog.css'
import { type ReactNode, useState } from 'react'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useText } from '#client/platform/copy.ts'
import { platformAdmin } from '#client/platform/data.ts'
import { statusTones } from '#client/platform/reports/bugReports.ts'
import { useBugReportTexts } from '#client/platform/reports/useBugReportTexts.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Dialog, DialogContent, DialogDescription, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { RiridaBadge } from '#client/ui/kit/RiridaBadge.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'
import type { BugReportRecord, BugReportRow, BugReportStatus } from '#common/platform/bugReports.ts'

interface BugReportDialogProps {
  report: BugReportRow
  /**
   * Gets the row that the server answered, and only after the change has succeeded.
   */
  onChange: (report: BugReportRow) => void
  onClose: () => void
}

/** One crash with all that is known of it. */
export function BugReportDialog({ report, onChange, onClose }: BugReportDialogProps) {
  const t = useText()
  const { statuses, formatBugReportTime, browser } = useBugReportTexts()
  // Only the lower part of the dialog waits for this read. If it fails, the notice there offers to
  // read again, and the facts and buttons above stay.
  const { answer: whole, error, reload } = useAnswer(() => platformAdmin.getBugReport(report.id))
  // A list, since two changes can be under way at once: with reviewing and resolved both sent, the
  // first to finish leaves the other button busy.
  const [running, setRunning] = useState<BugReportStatus[]>([])

  async function mark(status: BugReportStatus) {
    setRunning(running => [...running, status])
    // onChange runs inside the attempt and after the await, so a rejected update never reaches the
    // caller and the badge keeps the old status.
    await attempt(async () => onChange(await platformAdmin.updateBugReportStatus(report.id, status)), {
      failed: t('The report was not changed'),
    })
    // The updater form takes the list as it is by now, not as it was at the click, so a change
    // begun in the meantime stays in it.
    setRunning(running => running.filter(other => other !== status))
  }
  const markButton = (status: BugReportStatus, label: string, variant?: 'outline') => (
    <Button variant={variant} busy={running.includes(status)} onClick={() => void mark(status)}>
      {label}
    </Button>
  )

  // Drawn open for as long as it is mounted: the caller closes it by no longer rendering it, and
  // onOpenChange passes on only the wish to close.
  return (
    <Dialog open onOpenChange={isOpen => isOpen || onClose()}>
      <DialogContent className="md:w-[820px]">
        <DialogHeader>
          <DialogTitle>{report.errorName || t('Bug report')}</DialogTitle>
          <DialogDescription dir="auto" className="break-words">
            {report.errorMessage}
          </DialogDescription>
        </DialogHeader>
        <dl className="my-lg grid grid-cols-2 gap-md md:grid-cols-3">
          <Fact name={t('Status')}>
            <RiridaBadge tone={statusTones[report.status]}>{statuses[report.status]}</RiridaBadge>
          </Fact>
          <Fact name={t('Person')}>
            {report.userEmail || t('Unknown')}
            {report.userEmail && !report.isUserProven && (
              <div className="type-caption text-muted">{t('Not proven: the report came without a session')}</div>
            )}
          </Fact>
          <Fact name={t('Page')}>{report.page || t('Unknown')}</Fact>
          <Fact name={t('IP address')}>{report.ipAddress || t('Unknown')}</Fact>
          <Fact name={t('Browser')}>{browser(report)}</Fact>
          <Fact name={t('Happened')}>{formatBugReportTime(report.occurredAt || report.receivedAt)}</Fact>
        </dl>
        <div className="flex flex-wrap gap-sm">
          {markButton('reviewing', t('Mark as in review'), 'outline')}
          {markButton('resolved', t('Mark as resolved'))}
          {markButton('ignored', t('Ignore'), 'outline')}
        </div>
        {!whole && <ErrorNotice error={error} className="mt-lg" onRetry={reload} />}
        {!whole && !error && <WaitingRows className="h-row" />}
        {whole && (
          <>
            <Code title={t('Stack')} text={whole.stack} />
            <Code title={t('Component stack')} text={whole.componentStack} />
            <Code title={t('Context')} text={JSON.stringify(contextOf(whole), undefined, 2)} />
          </>
        )}
      </DialogContent>
    </Dialog>
  )
}

/**
 * Values may be in either writing direction, so each one finds its own with dir="auto"; min-w-0
 * lets a long address break instead of widening the grid.
 */
const Fact = ({ name, children }: { name: string; children: ReactNode }) => (
  <div className="min-w-0">
    <dt className="type-caption text-muted">{name}</dt>
    <dd dir="auto" className="break-words">
      {children}
    </dd>
  </div>
)

/**
 * An empty text is returned as it is, and React draws nothing for it, so a report without a
 * component stack shows no bare title either.
 */
const Code = ({ title, text }: { title: string; text: string }) =>
  text && (
    <section className="mt-lg">
      <h3 className="mb-xs type-h3">{title}</h3>
      <pre
        dir="ltr"
        // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- so that the keyboard can scroll it
        tabIndex={0}
        className="bug-report-code"
      >
        {text}
      </pre>
    </section>
  )

/**
 * Picks the fields by name, which keeps the stacks out of the printed context, as they have blocks
 * of their own. A further field must be added to both lists to appear. JSON.stringify prints them
 * in the order of the second list and drops those that are undefined.
 */
const contextOf = ({
  source,
  url,
  workspaceId,
  language,
  theme,
  viewport,
  screen,
  userAgent,
  referrer,
  fingerprint,
  extra,
}: BugReportRecord) => ({
  source,
  url,
  workspaceId,
  language,
  theme,
  viewport,
  screen,
  userAgent,
  referrer,
  fingerprint,
  extra,
})
