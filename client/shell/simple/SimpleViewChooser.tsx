import '#client/shell/simple/welcome.css'
import { useState } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useSimpleView } from '#client/dashboards/shared/simpleView.ts'
import { useText } from '#client/shell/simple/copy.ts'
import { preloadView } from '#client/shell/simple/useViewSwitch.ts'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { ChoiceCards } from '#client/ui/kit/ChoiceCards.tsx'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '#client/ui/kit/Dialog.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'

type View = 'simple' | 'advanced'

/** Both views in small, as somebody would see them. */
function Preview({ view, isNew }: { view: View; isNew?: boolean }) {
  const t = useText()
  const { language } = useLanguage()
  return (
    <span className="view-picture">
      {(['light', 'dark'] as const).map(theme => (
        <img
          key={theme}
          src={`/simple-view-previews/${view}-${language === 'fa' ? 'fa' : 'en'}-${theme}.webp`}
          alt=""
          width={1440}
          height={1000}
          loading="lazy" // only the one of this theme
          decoding="async"
          className={`is-${theme}`}
        />
      ))}
      {isNew && <Badge>{t('New')}</Badge>}
    </span>
  )
}

/** Asks somebody once which view they want. Whoever closes it keeps the one that they have. */
export default function SimpleViewChooser({ onClose }: { onClose: () => void }) {
  const t = useText()
  const { enabled, busy, setEnabled } = useSimpleView()
  const [view, setView] = useState<View>(enabled ? 'simple' : 'advanced')
  const [problem, setProblem] = useState<unknown>()

  async function save(isSimple: boolean, showSwitchHint: boolean) {
    if (busy) return
    setProblem(undefined)
    try {
      await preloadView(isSimple)
      await setEnabled(isSimple, { showSwitchHint })
      onClose()
    } catch (error) {
      setProblem(error)
    }
  }
  return (
    <Dialog open onOpenChange={isOpen => void (isOpen || save(enabled, false))}>
      <DialogContent
        closeLabel={t('Keep the current view')}
        className="view-chooser"
        onInteractOutside={event => event.preventDefault()}
      >
        <DialogHeader>
          <DialogTitle>{t('How much do you want around you?')}</DialogTitle>
          <DialogDescription>{t('Both views hold the same work.')}</DialogDescription>
        </DialogHeader>
        <ChoiceCards<View>
          label={t('How much do you want around you?')}
          value={view}
          onValueChange={setView}
          disabled={busy}
          options={[
            {
              value: 'simple',
              title: t('Simple'),
              description: t('Your day on one page, and a door to every app.'),
              visual: <Preview view="simple" isNew />,
            },
            {
              value: 'advanced',
              title: t('Advanced'),
              description: t('All apps, spaces, channels and people stay at the side.'),
              visual: <Preview view="advanced" />,
            },
          ]}
        />
        <ErrorNotice error={problem} />
        <DialogFooter className="view-chooser-foot">
          <p>{t('You can change this at any time, at the top of the page.')}</p>
          <Button busy={busy} onClick={() => void save(view === 'simple', true)}>
            {view === 'simple' ? t('Continue with Simple') : t('Continue with Advanced')}
          </Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}
