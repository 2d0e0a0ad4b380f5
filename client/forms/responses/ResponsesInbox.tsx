import { useState, useSyncExternalStore } from 'react'
import { Link, useSearchParams } from 'react-router'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/forms/responses/copy.ts'
import { downloadFormResponsesWorkbook } from '#client/forms/responses/downloadFormResponsesWorkbook.ts'
import { openInbox } from '#client/forms/responses/openInbox.ts'
import { OfficeRoutingSettingsDialog } from '#client/forms/workflow/OfficeRoutingSettingsDialog.tsx'
import { useFormOffice } from '#client/forms/workflow/useFormOffice.ts'
import { UnreadRecords } from '#client/spaces/shared/UnreadRecords.tsx'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { RiridaForms } from '#client/ui/icons/RiridaForms.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { SectionHeader } from '#client/ui/kit/SectionHeader.tsx'
import { findProfiles, personName } from '#client/ui/people/personProfile.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from '#client/ui/table/Table.tsx'

/** The responses to somebody's forms and the letters that were referred to them, or the responses to the form in the address. */
export default function ResponsesInbox() {
  const { workspace, accountId } = useWorkspaceAccess()
  const workspaceId = workspace?.id
  const [address] = useSearchParams()
  const form = address.get('formId') ?? address.get('form_id') ?? undefined
  return workspaceId && <Board key={`${accountId}:${workspaceId}:${form}`} workspaceId={workspaceId} formId={form} />
}

function Board({ workspaceId, formId }: { workspaceId: string; formId?: string }) {
  const t = useText()
  const { formatDate } = useDates()
  const { language } = useLanguage()
  const { everybody } = useMemberDirectory(workspaceId)
  const { office, reload: reloadOffice } = useFormOffice(workspaceId)
  const [inbox] = useState(() => openInbox(workspaceId, formId))
  const { answer, error } = useSyncExternalStore(inbox.subscribe, inbox.getSnapshot)
  const [isLoadingMore, setLoadingMore] = useState(false)
  const [isRouting, setRouting] = useState(false)
  const [isExporting, setExporting] = useState(false)

  async function loadMore() {
    setLoadingMore(true)
    await attempt(inbox.loadMore, { failed: t('Form responses could not be loaded.') })
    setLoadingMore(false)
  }

  async function save() {
    const wanted = { workspace_id: workspaceId, form_id: formId }
    const { fileName, responseCount } = await downloadFormResponsesWorkbook(wanted, t, language)
    toast({ title: t('Excel file created with {0} responses.', responseCount), description: fileName })
  }

  async function exportAll() {
    setExporting(true)
    await attempt(save, { failed: t('The Excel file could not be created.') })
    setExporting(false)
  }

  return (
    <>
      <SectionHeader
        title={t('Responses and correspondence')}
        description={t('Your forms, assigned reviews, and correspondence routed to you.')}
        action={
          <span className="flex flex-wrap gap-sm">
            {formId && (
              <Button asChild variant="outline">
                <Link to="/FormsInbox">{t('Show all responses')}</Link>
              </Button>
            )}
            {!!answer?.items.length && (
              <Button variant="outline" busy={isExporting} onClick={() => void exportAll()}>
                {t('Export to Excel')}
              </Button>
            )}
            {office?.can_manage && (
              <Button variant="outline" onClick={() => setRouting(true)}>
                {t('Office routing settings')}
              </Button>
            )}
          </span>
        }
      />
      {!answer && (
        <UnreadRecords
          error={(error as Error | undefined) ?? null}
          reload={inbox.reload}
          title={t('Form responses could not be loaded.')}
        />
      )}
      {answer?.items.length === 0 && <AppEmptyState icon={RiridaForms} title={t('No responses to your forms yet.')} />}
      {!!answer?.items.length && (
        <Table>
          <TableHeader>
            <TableRow>
              <TableHead>{t('Response')}</TableHead>
              <TableHead>{t('Official references')}</TableHead>
              <TableHead>{t('Submitted by')}</TableHead>
              <TableHead>{t('Submitted')}</TableHead>
            </TableRow>
          </TableHeader>
          <TableBody>
            {answer.items.map(({ id, subject, form_name, registration_refs, submitted_by, created_date }) => (
              <TableRow key={id}>
                <TableCell>
                  <Link to={`/FormResponseViewer?response_id=${id}`} className="hover:underline">
                    <bdi>{subject || form_name}</bdi>
                  </Link>
                </TableCell>
                <TableCell>
                  <bdi dir="ltr">{registration_refs.map(({ number }) => number).join(' · ')}</bdi>
                </TableCell>
                <TableCell>
                  <bdi>
                    {submitted_by ? personName(findProfiles(everybody, [submitted_by])[0]!) : t('Anonymous respondent')}
                  </bdi>
                </TableCell>
                <TableCell>{formatDate(created_date, { dateStyle: 'medium', timeStyle: 'short' })}</TableCell>
              </TableRow>
            ))}
          </TableBody>
        </Table>
      )}
      {answer?.cursor && (
        <Button variant="outline" className="self-center" busy={isLoadingMore} onClick={() => void loadMore()}>
          {t('Load more responses')}
        </Button>
      )}
      {isRouting && office && (
        <OfficeRoutingSettingsDialog
          workspaceId={workspaceId}
          office={office}
          onClose={() => {
            setRouting(false)
            reloadOffice()
          }}
        />
      )}
    </>
  )
}
