import '#client/shell/launcher/Launcher.css'
import { AppDirectory } from '#client/shell/launcher/AppDirectory.tsx'
import { useText } from '#client/shell/shared/copy.ts'
import { LAUNCHER_APPS } from '#client/ui/frame/launcherApps.ts'
import { useShellCounts } from '#client/ui/frame/shellCounts.ts'

/** All apps as a part of a page, where they stay: the doors of the simple home. */
export function SimpleApps() {
  const t = useText()
  const counts = useShellCounts()
  return (
    <section id="simple-apps" tabIndex={-1} aria-labelledby="simple-apps-title" className="simple-apps">
      <h2 id="simple-apps-title" className="type-h3">
        {t('Apps')}
      </h2>
      <AppDirectory isInline apps={LAUNCHER_APPS} counts={counts} onOpen={() => {}} />
    </section>
  )
}
