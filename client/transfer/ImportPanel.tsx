import { useRef } from 'react'
import { requireAccessPassword } from '#client/admin/shared/requireAccessPassword.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { DropZone } from '#client/files/shared/DropZone.tsx'
import { useText } from '#client/transfer/copy.ts'
import { ImportOutcome } from '#client/transfer/ImportOutcome.tsx'
import type { RoleChange } from '#client/transfer/importPeopleCsv.ts'
import { PendingFile } from '#client/transfer/PendingFile.tsx'
import { RefusedRows } from '#client/transfer/RefusedRows.tsx'
import { useWorkspaceImport } from '#client/transfer/useWorkspaceImport.ts'
import { RiridaFileUp } from '#client/ui/icons/RiridaFileUp.ts'
import { RiridaUpload } from '#client/ui/icons/RiridaUpload.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import { SettingsPanel } from '#client/ui/settings/SettingsPanel.tsx'
import { SettingsRow } from '#client/ui/settings/SettingsRow.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import { localizedRoleName } from '#common/roles/roleNames.ts'
import { ImportIssueError } from '#common/transfer/importIssues.ts'

interface ImportPanelProps {
  workspace: RecordOf<'Workspace'>
  /** The last import of tasks. */
  latest?: RecordOf<'WorkspaceImport'>
}

/** Brings a file into the workspace: one control takes them all, and shows what is in it beforehand. */
export function ImportPanel({ workspace, latest }: ImportPanelProps) {
  const t = useText()
  const { language } = useLanguage()
  const { confirm } = useAppDialogs()
  const input = useRef<HTMLInputElement>(null)
  const importing = useWorkspaceImport(workspace, latest)
  const { pending, problem, people, selectImportFile } = importing
  const isRunning = !!importing.running || latest?.status === 'RUNNING'

  /** A table may be older than the roles that people have by now. */
  const mayChange = (roles: readonly RoleChange[]) =>
    confirm({
      title: t('Change these roles?'),
      description: (
        <>
          {t('The file has other roles for people who are here.')}
          <ul className="mt-sm max-h-[40vh] overflow-y-auto">
            {roles.map(({ email, from, to }) => (
              <li key={email}>
                {t('{0}: {1} → {2}', email, localizedRoleName(from, language), localizedRoleName(to, language))}
              </li>
            ))}
          </ul>
        </>
      ),
      confirmLabel: t('Change roles'),
      cancelLabel: t('Leave them as they are'),
    })

  function run() {
    if (pending?.kind !== 'people_csv' || requireAccessPassword(workspace)) void importing.runWorkspaceImport(mayChange)
    else importing.forget()
  }

  return (
    <SettingsPanel
      icon={RiridaUpload}
      title={t('Import')}
      description={t('Bring in a backup of a workspace, or a table of tasks or people from another program.')}
    >
      <DropZone
        className="grid gap-lg"
        onFiles={isRunning ? undefined : async files => (await files)[0] && selectImportFile((await files)[0]!)}
      >
        {pending ? (
          <PendingFile importing={importing} pending={pending} isRunning={isRunning} onRun={run} />
        ) : (
          <div className="flex flex-wrap items-center gap-md">
            <Button disabled={isRunning} onClick={() => input.current?.click()}>
              <RiridaUpload size={16} />
              {t('Choose a file')}
            </Button>
            <span className="text-muted">
              {t('JSON or CSV. Nothing is imported before you have seen what is in it.')}
            </span>
          </div>
        )}
        <input
          ref={input}
          type="file"
          hidden
          accept=".json,.csv,.tsv,.txt,application/json,text/csv"
          aria-label={t('File to import')}
          onChange={({ target }) => {
            const [file] = target.files ?? []
            target.value = '' // so that the same file can be chosen again
            if (file) void selectImportFile(file)
          }}
        />
        {!!problem && (
          <Notice tone="danger">
            <strong>
              {problem instanceof ImportIssueError ? t('Import file not recognized') : t('Import failed')}
            </strong>
            <p>
              {joinFacts([
                problem instanceof ImportIssueError && problem.row && t('Line {0}', problem.row),
                localizeUiError(problem),
              ])}
            </p>
            {problem instanceof ImportIssueError && problem.importIssue === 'fileType' && (
              <p>{t('Save the table as CSV in your spreadsheet program, and choose that file.')}</p>
            )}
          </Notice>
        )}
        {people && (
          <SettingsRow icon={RiridaFileUp} title={<bdi>{people.fileName}</bdi>} status={t('Import completed')}>
            <output>
              {joinFacts([
                t('People added: {0}', people.added),
                !!people.invited && t('Invited, since they have an account: {0}', people.invited),
                !!people.changedRoles && t('Roles changed: {0}', people.changedRoles),
              ])}
            </output>
            {!!people.unknownRoles.length && (
              <p>{t('Nobody can be given these roles here: {0}', people.unknownRoles.join(' · '))}</p>
            )}
            <RefusedRows rows={people.refused} count={people.refused.length} />
          </SettingsRow>
        )}
        {latest && !people && (!pending || latest.status === 'FAILED') && <ImportOutcome run={latest} />}
      </DropZone>
    </SettingsPanel>
  )
}
