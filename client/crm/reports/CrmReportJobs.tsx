import { useState } from 'react'
import { useSearchParams } from 'react-router'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { CrmPageHeader } from '#client/crm/foundation/shared/CrmPageHeader.tsx'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'
import { useText } from '#client/crm/reports/copy.ts'
import { stopReportJob } from '#client/crm/reports/data.ts'
import { ReportGenerations } from '#client/crm/reports/ReportGenerations.tsx'
import { ReportJobEditor } from '#client/crm/reports/ReportJobEditor.tsx'
import { useReportWords } from '#client/crm/reports/useReportWords.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { personName } from '#client/ui/people/personProfile.ts'
import { usePersonOf } from '#client/ui/people/usePersonOf.ts'
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from '#client/ui/table/Table.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { REPORT_SOURCES, type ReportSource } from '#common/crm/reports/records.ts'

type Job = RecordOf<'CrmReportJob'>

/** Files that are made for several people while they go on: what is still to come, and what there is. */
export default function CrmReportJobs() {
  const t = useText()
  const mayExport = useCrmGate().access?.capabilities.export
  const [address] = useSearchParams()
  // Whoever wanted a file that is too long for their browser goes on here.
  const source = REPORT_SOURCES.find(each => each === address.get('source'))
  const [edited, setEdited] = useState<Job | ReportSource | undefined>(source)
  return (
    <AppPage>
      <CrmPageHeader
        title={t('Complete exports and scheduled reports')}
        description={t('Review original data and current recipients before generation.')}
        actions={
          mayExport && (
            <Button onClick={() => setEdited('CUSTOMERS')}>
              <RiridaPlus size={16} />
              {t('New report')}
            </Button>
          )
        }
      />
      {mayExport ? (
        <>
          <ScheduledReports edit={setEdited} />
          <ReportGenerations />
        </>
      ) : (
        <Notice>{t('Your role does not let you export data from the CRM.')}</Notice>
      )}
      {edited && mayExport && (
        <ReportJobEditor
          {...(typeof edited === 'string'
            ? { source: edited, segment: address.get('segment') ?? undefined }
            : { source: edited.source, job: edited })}
          onClose={() => setEdited(undefined)}
        />
      )}
    </AppPage>
  )
}

function ScheduledReports({ edit }: { edit: (job: Job) => void }) {
  const t = useText()
  const { user } = useAuth()
  const personOf = usePersonOf()
  const { nameOf, frequencies } = useReportWords()
  const { records, error, reload, isLoading } = useRecords('CrmReportJob', {
    query: { ended: null },
    sort: 'next_delivery_at',
    limit: 100,
  })
  const jobs = records.filter(({ frequency }) => frequency !== 'ONCE')
  const stop = (job: Job) =>
    attempt(() => stopReportJob({ job_id: job.id }), { failed: t('“{0}” was not stopped', nameOf(job)) })
  if (error && !records.length) return <UnreadRecords error={error} reload={reload} />
  if (!jobs.length || isLoading) return null
  return (
    <section aria-label={t('Scheduled')} className="mb-2xl">
      <h2 className="mb-sm type-h3">{t('Scheduled')}</h2>
      <Table>
        <TableHeader>
          <TableRow>
            <TableHead>{t('Report')}</TableHead>
            <TableHead>{t('Frequency')}</TableHead>
            <TableHead>{t('Next time')}</TableHead>
            <TableHead>{t('Recipients')}</TableHead>
            <TableHead>
              <span className="sr-only">{t('Actions')}</span>
            </TableHead>
          </TableRow>
        </TableHeader>
        <TableBody>
          {jobs.map(job => (
            <TableRow key={job.id}>
              <TableCell>
                <bdi>{nameOf(job)}</bdi>
              </TableCell>
              <TableCell>{frequencies[job.frequency]}</TableCell>
              <TableCell>
                <CrmTime value={job.next_delivery_at} />
              </TableCell>
              <TableCell>
                <bdi>{job.recipient_emails.map(email => personName(personOf(email))).join(', ')}</bdi>
              </TableCell>
              <TableCell>
                <span className="flex flex-wrap justify-end gap-xs">
                  {job.owner_email === user?.email && (
                    <Button
                      variant="ghost"
                      size="sm"
                      aria-label={t('Change “{0}”', nameOf(job))}
                      onClick={() => edit(job)}
                    >
                      {t('Change')}
                    </Button>
                  )}
                  <Button
                    variant="ghost"
                    size="sm"
                    aria-label={t('Stop “{0}”', nameOf(job))}
                    onClick={() => void stop(job)}
                  >
                    {t('Stop')}
                  </Button>
                </span>
              </TableCell>
            </TableRow>
          ))}
        </TableBody>
      </Table>
    </section>
  )
}
