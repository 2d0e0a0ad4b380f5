import '#client/ui/pages/trouble/StandalonePage.css'
import { useState } from 'react'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '#client/ui/kit/Dialog.tsx'
import { Spinner } from '#client/ui/loaders/Spinner.tsx'
import { useText } from '#client/ui/pages/trouble/copy.ts'
import type { ServiceProps } from '#client/ui/pages/trouble/MaintenancePage.tsx'

interface AppUpdateDialogProps extends ServiceProps {
  open: boolean
  /** Another update than before opens the dialog again. */
  updateActive?: boolean
}

/** While a new version is taken into use. The person can send it behind the page and go on. */
export default function AppUpdateDialog(props: AppUpdateDialogProps) {
  const { open, updateActive = open, checking = false, unavailable = false, onCheck } = props
  const t = useText()
  const [isHidden, setIsHidden] = useState(false)
  const [knownUpdate, setKnownUpdate] = useState(updateActive)
  if (updateActive !== knownUpdate) {
    setKnownUpdate(updateActive)
    setIsHidden(false)
  }
  return (
    <>
      <Dialog open={open && !isHidden} onOpenChange={isOpen => setIsHidden(!isOpen)}>
        <DialogContent className="app-update-dialog">
          <Badge className="mb-sm w-fit">{t('New version')}</Badge>
          <DialogHeader>
            <DialogTitle>{t('A newer Ririda is on its way in')}</DialogTitle>
            <DialogDescription>{t('It will be ready in a moment. What you typed stays.')}</DialogDescription>
          </DialogHeader>
          <div aria-hidden className="app-update-progress" />
          <output className="mt-sm type-caption text-muted">
            {checking
              ? t('Checking availability…')
              : unavailable
                ? t('We couldn’t reach Ririda. We’ll keep checking.')
                : t('We keep checking by ourselves.')}
          </output>
          <DialogFooter>
            <Button variant="outline" onClick={() => setIsHidden(true)}>
              {t('Hide')}
            </Button>
            <Button disabled={checking} onClick={onCheck}>
              {t('Check now')}
            </Button>
          </DialogFooter>
        </DialogContent>
      </Dialog>
      {open && isHidden && (
        <output className="app-update-indicator">
          <Button variant="outline" title={t('Show the update again')} onClick={() => setIsHidden(false)}>
            {t('New version')}
            <Spinner aria-hidden className="text-primary" />
          </Button>
        </output>
      )}
    </>
  )
}
