import { useState } from 'react'
import { useText } from '#client/platform/copy.ts'
import type { ServiceProps } from '#client/platform/MaintenancePage.tsx'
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

/** While a new version is taken into use. The person can send it behind the page and go on. */
export default function AppUpdateDialog({ checking, unavailable, onCheck }: ServiceProps) {
  const t = useText()
  const [isHidden, setIsHidden] = useState(false)
  return (
    <>
      <Dialog open={!isHidden} onOpenChange={isOpen => setIsHidden(!isOpen)}>
        <DialogContent>
          <Badge className="mb-sm w-fit">{t('New version')}</Badge>
          <DialogHeader>
            <DialogTitle>{t('A newer Ririda is on its way in')}</DialogTitle>
            <DialogDescription>{t('It will be ready in a moment. What you typed stays.')}</DialogDescription>
          </DialogHeader>
          <output className="type-caption text-muted">
            {unavailable && t('We couldn’t reach Ririda. We’ll keep checking.')}
          </output>
          <DialogFooter>
            <Button variant="outline" onClick={() => setIsHidden(true)}>
              {t('Hide')}
            </Button>
            <Button busy={checking} onClick={onCheck}>
              {t('Check now')}
            </Button>
          </DialogFooter>
        </DialogContent>
      </Dialog>
      {isHidden && (
        <Button variant="outline" className="fixed inset-e-lg bottom-lg" onClick={() => setIsHidden(false)}>
          {t('New version')}
        </Button>
      )}
    </>
  )
}
