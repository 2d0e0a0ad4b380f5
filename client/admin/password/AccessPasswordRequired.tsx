import { Link } from 'react-router'
import { useText } from '#client/admin/password/copy.ts'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '#client/ui/kit/Dialog.tsx'

/** Leads whoever may do it to where the access password is set. */
export default function AccessPasswordRequired({ onClose }: { onClose: () => void }) {
  const t = useText()
  const { canOpenOwnerSettings } = useWorkspaceAccess()
  return (
    <Dialog open onOpenChange={isOpen => isOpen || onClose()}>
      <DialogContent>
        <DialogHeader>
          <DialogTitle>{t('The access password is not set yet')}</DialogTitle>
          <DialogDescription>
            {t('New accounts begin with it. The owner of the workspace sets it in the settings.')}
          </DialogDescription>
        </DialogHeader>
        <DialogFooter>
          <Button type="button" variant="ghost" onClick={onClose}>
            {t('Close')}
          </Button>
          {canOpenOwnerSettings && (
            <Button asChild>
              <Link
                to={`${createPageUrl('WorkspaceSettings', { section: 'accessPassword' })}#new-password`}
                onClick={onClose}
              >
                {t('Set password')}
              </Link>
            </Button>
          )}
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}
