/*
 * Shows one app in a dialog: its name, its description, what it adds to other apps, and a way to
 * open it. The parent decides when it exists by mounting it, and is told through onClose when it
 * should go. Whether the app may be opened is asked anew here.
 */
import { useText } from '#client/apps/copy.ts'
import { IntegrationFeatures } from '#client/apps/IntegrationFeatures.tsx'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { lockedAppExplanation } from '#client/shell/shared/lockedAppExplanation.ts'
import { AppTabLink } from '#client/ui/frame/AppTabLink.tsx'
import { type LauncherApp, resolveAppPage } from '#client/ui/frame/launcherApps.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '#client/ui/kit/Dialog.tsx'
import { usePhoneLayout } from '#client/ui/viewport/usePhoneLayout.ts'
import { pickLanguageText } from '#common/core/text/language.ts'

/** What an app is for, and the way into it. */
export function AppPreview({ app, onClose }: { app: LauncherApp; onClose: () => void }) {
  const t = useText()
  const { language } = useLanguage()
  const isPhone = usePhoneLayout()
  // Being listed and being open to somebody are two questions. The catalogue asks isAppVisible,
  // this dialog canAccessApp, so an app can be previewed and still be locked.
  const { canAccessApp } = useWorkspaceAccess()
  const { id, icon: Icon, en, fa, tr, descriptionEn, descriptionFa, descriptionTr, entitlement } = app
  // The dialog is open for as long as it is mounted, so onClose has to lead to unmounting it.
  // isOpen || onClose() calls the parent only when the dialog wants to close. In the footer,
  // people with access get a link to the phone or desktop page of the app, depending on the
  // layout; the others get an explanation in its place, not a disabled button.
  return (
    <Dialog open onOpenChange={isOpen => isOpen || onClose()}>
      <DialogContent>
        <DialogHeader>
          <DialogTitle className="flex items-center gap-sm">
            <Icon size={28} aria-hidden />
            {pickLanguageText(language, en, fa, tr)}
          </DialogTitle>
          <DialogDescription>
            {pickLanguageText(language, descriptionEn, descriptionFa, descriptionTr)}
          </DialogDescription>
        </DialogHeader>
        <IntegrationFeatures app={id} />
        <DialogFooter>
          {canAccessApp(entitlement) ? (
            <Button asChild>
              <AppTabLink app={entitlement} page={resolveAppPage(app, isPhone ? 'mobile' : 'desktop')}>
                {t('Open')}
              </AppTabLink>
            </Button>
          ) : (
            <p className="text-muted">{lockedAppExplanation(language)}</p>
          )}
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}
