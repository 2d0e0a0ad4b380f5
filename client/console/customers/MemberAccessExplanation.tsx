import { useText } from '#client/console/customers/copy.ts'
import { platformAdmin } from '#client/console/data.ts'
import { useConsoleAnswer } from '#client/console/shared/useConsoleAnswer.ts'
import { hasPage } from '#client/core/navigation/pageRegistry.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Dialog, DialogContent, DialogDescription, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { ContentSkeleton } from '#client/ui/loaders/ContentSkeleton.tsx'
import { APP_CATALOGUE, WORKSPACE_MODULES } from '#common/access/apps.ts'
import type { AppAccessState, Member, WorkspaceSummary } from '#common/console/functions.ts'
import { pickLanguageText } from '#common/core/text/language.ts'

/** What is still to come is open to nobody. */
function isBuilt({ app }: { app: string }) {
  const page = APP_CATALOGUE.find(({ id }) => id === app)?.page
  return !page || hasPage(page)
}

interface MemberAccessExplanationProps {
  workspace: WorkspaceSummary
  member: Member
  onClose: () => void
}

/** Why each app is open to somebody, or is not. */
export function MemberAccessExplanation({ workspace, member, onClose }: MemberAccessExplanationProps) {
  const t = useText()
  const { language } = useLanguage()
  const { answer, error, isLoading, reload } = useConsoleAnswer(() =>
    platformAdmin.getWorkspaceMemberAccess({ id: workspace.id, member_id: member.id }),
  )
  const states: Record<AppAccessState, string> = {
    available: t('Available'),
    maintenance: t('Ririda is under maintenance'),
    workspace_inactive: t('Workspace is inactive'),
    account_inactive: t('Account is inactive'),
    membership_inactive: t('Membership is inactive'),
    platform_disabled: t('Disabled by Platform Admin'),
    role_restricted: t('The member’s role does not allow this app'),
    membership_limited: t('Email-only membership'),
    pilot_unavailable: t('This account is outside the pilot'),
  }
  function nameOf(app: string) {
    const module = WORKSPACE_MODULES.find(({ id }) => id === app)
    return module ? pickLanguageText(language, module.label, module.labelFa, module.labelTr) : app
  }
  return (
    <Dialog open onOpenChange={isOpen => isOpen || onClose()}>
      <DialogContent>
        <DialogHeader>
          <DialogTitle>{t('Explain member access')}</DialogTitle>
          <DialogDescription>
            <bdi>{member.user?.name || member.email}</bdi> · <bdi>{workspace.name}</bdi>
          </DialogDescription>
        </DialogHeader>
        <div className="mt-lg flex flex-col gap-md">
          <ErrorNotice error={error} onRetry={reload} />
          {!answer && !error && <ContentSkeleton variant="rows" compact />}
          {answer && (
            <>
              <p>
                <span className="text-muted">{t('Role')}</span> <bdi>{answer.role || '—'}</bdi>
              </p>
              <ul className="flex flex-col gap-sm">
                {answer.apps.filter(isBuilt).map(({ app, state }) => (
                  <li key={app} className="flex items-center justify-between gap-md">
                    {nameOf(app)}
                    <Badge variant="secondary" className={state === 'available' ? 'rd-tone-success' : undefined}>
                      {states[state]}
                    </Badge>
                  </li>
                ))}
              </ul>
              <p className="text-muted">{t('Private tasks and files still follow their own sharing permissions.')}</p>
              <Button variant="outline" className="self-start" busy={isLoading} onClick={reload}>
                {t('Refresh check')}
              </Button>
            </>
          )}
        </div>
      </DialogContent>
    </Dialog>
  )
}
