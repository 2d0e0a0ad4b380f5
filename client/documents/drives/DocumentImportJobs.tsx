import '#client/documents/drives/drives.css'
import { useMemo, useState } from 'react'
import { Link } from 'react-router'
import { useRecord } from '#client/core/data/useRecord.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/documents/drives/copy.ts'
import { resumeDriveImport } from '#client/documents/drives/data.ts'
import { openSourceSettings } from '#client/documents/drives/dialogs.ts'
import { driveProblems } from '#client/documents/drives/driveProblems.ts'
import { useNodes } from '#client/documents/useNodes.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { formatNumber } from '#common/core/text/numbers.ts'

type Job = RecordOf<'DocumentImportJob'>

const statuses = {
  QUEUED: 'Reading source folders…',
  RUNNING: 'Adding files and subfolders…',
  COMPLETE: 'Ready',
  FAILED: 'Needs attention',
} as const

export interface DocumentImportJobsProps {
  jobs: readonly Job[]
}

/** Folders that are being filled from a drive. */
export default function DocumentImportJobs({ jobs }: DocumentImportJobsProps) {
  const t = useText()
  const isActive = jobs.some(({ status }) => status === 'QUEUED' || status === 'RUNNING')
  return (
    <section aria-label={t('Folder imports')} className="drive-imports">
      <h2>{t('Folders and their contents')}</h2>
      <ul aria-live="polite">
        {jobs.map(job => (
          <ImportLine key={job.id} job={job} />
        ))}
      </ul>
      {isActive && (
        <small>
          {t(
            'Files appear automatically. You can explore the folder or keep working. Originals stay on the source drive.',
          )}
        </small>
      )}
    </section>
  )
}

function ImportLine({ job }: { job: Job }) {
  const t = useText()
  const { language } = useLanguage()
  const { record: folder } = useRecord('DocumentFolder', job.document_folder_id)
  const known = useMemo(() => (folder ? [{ kind: 'DocumentFolder' as const, record: folder }] : []), [folder])
  const mayResume = (useNodes(known)[0]?.rank ?? 0) >= 3
  // Only whoever has connected the drive finds it.
  const { record: connection } = useRecord('DocumentConnection', job.status === 'FAILED' ? job.connection_id : null)
  const [isBusy, setIsBusy] = useState(false)
  async function resume() {
    setIsBusy(true)
    await attempt(() => resumeDriveImport({ import_id: job.id }), { failed: t('The import did not go on.') })
    setIsBusy(false)
  }
  return (
    <li>
      <Link to={createPageUrl('Documents', { node: job.document_folder_id })}>
        <bdi>{folder?.name}</bdi>
      </Link>
      <span>
        {t(statuses[job.status])} ·{' '}
        {job.processed === 1 ? t('1 file added') : t('{0} files added', formatNumber(job.processed, language))}
      </span>
      {job.status === 'FAILED' && (
        <>
          <span>{t(driveProblems[job.error ?? 'DOCUMENT_IMPORT_FAILED'])}</span>
          {mayResume && (
            <Button variant="secondary" size="sm" busy={isBusy} onClick={() => void resume()}>
              {t('Resume')}
            </Button>
          )}
          {connection && (
            <Button variant="ghost" size="sm" onClick={() => openSourceSettings({ connection })}>
              {t('Source settings')}
            </Button>
          )}
        </>
      )}
    </li>
  )
}
