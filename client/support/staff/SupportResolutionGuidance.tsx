import { useState } from 'react'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/support/staff/copy.ts'
import { draftSupportGuidance } from '#client/support/staff/data.ts'
import { useRunner } from '#client/support/useRunner.ts'
import { useShellContext } from '#client/ui/frame/ShellContext.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { SettingsDisclosure } from '#client/ui/settings/SettingsDisclosure.tsx'
import type { SupportTicket } from '#common/support/tickets.ts'

/** Makes of a settled case what answers the next one. */
export function SupportResolutionGuidance({ ticket }: { ticket: SupportTicket }) {
  const t = useText()
  const { language } = useLanguage()
  const shell = useShellContext()
  const { canAccessApp } = useWorkspaceAccess()
  const staffWorkspace = shell?.user.access_settings.staffWorkspaceId
  const { run, busy, error } = useRunner(() => {})
  const [draft, setDraft] = useState<{ doc_id: string; workspace_id: string }>()
  const { id: case_id, revision, status } = ticket
  if (status !== 'RESOLVED' && status !== 'CLOSED') return null
  return (
    <SettingsDisclosure title={t('Resolution guidance')}>
      <p className="text-muted">
        {t(
          'Turn this resolution into reusable guidance in Docs. A knowledge reviewer must approve it before staff AI can use it.',
        )}
      </p>
      <ErrorNotice error={error} />
      {draft ? (
        <Button
          variant="link"
          className="self-start"
          onClick={() => void shell?.openWorkspace(draft.workspace_id, createPageUrl('Docs', { doc: draft.doc_id }))}
        >
          {t('Edit guidance in Docs')}
        </Button>
      ) : (
        <Button
          variant="secondary"
          className="self-start"
          busy={busy}
          onClick={() => run(async () => setDraft(await draftSupportGuidance({ case_id, revision, language })))}
        >
          {t('Draft resolution guidance')}
        </Button>
      )}
      {/* What was written of earlier cases waits there for somebody to approve it. */}
      {staffWorkspace && canAccessApp('crm') && (
        <Button
          variant="link"
          className="self-start"
          onClick={() => void shell.openWorkspace(staffWorkspace, createPageUrl('CRM', { section: 'knowledge' }))}
        >
          {t('Review reusable knowledge')}
        </Button>
      )}
    </SettingsDisclosure>
  )
}
