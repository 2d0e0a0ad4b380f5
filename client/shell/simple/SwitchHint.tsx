import '#client/shell/simple/welcome.css'
import type { ReactNode } from 'react'
import { dismissSwitchHint } from '#client/dashboards/shared/simpleView.ts'
import { useText } from '#client/shell/simple/copy.ts'
import { useViewSwitch } from '#client/shell/simple/useViewSwitch.ts'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Popover, PopoverAnchor, PopoverContent } from '#client/ui/kit/Popover.tsx'
import { returnFocus } from '#client/ui/kit/returnFocus.ts'

/** Shows somebody who has just chosen a view where they can choose again. Its child is the switch. */
export default function SwitchHint({ children }: { children: ReactNode }) {
  const t = useText()
  const { isSimple, busy, turn } = useViewSwitch()
  const title = isSimple ? t('This is the simple view') : t('This is the advanced view')
  return (
    <Popover open isOpenedByClick={false} onOpenChange={isOpen => isOpen || busy || dismissSwitchHint()}>
      <PopoverAnchor asChild>
        <div className="view-spotlight">{children}</div>
      </PopoverAnchor>
      <PopoverContent
        aria-label={title}
        align="end"
        sideOffset={14}
        collisionPadding={12}
        className="view-hint"
        onOpenAutoFocus={event => {
          // It comes late, when somebody may write already: their next space must not switch the view.
          event.preventDefault()
          returnFocus(event.currentTarget as HTMLElement)
        }}
      >
        <Badge>{t('New')}</Badge>
        <h2 className="type-h3">{title}</h2>
        <p>
          {isSimple
            ? t('Miss the apps and spaces at the side? Here you get them back.')
            : t('Too much around you? Here you get to the plain one.')}
        </p>
        <div className="flex flex-wrap justify-end gap-sm">
          <Button variant="outline" disabled={busy} onClick={() => void turn(!isSimple)}>
            {isSimple ? t('Switch to the advanced view') : t('Switch to the simple view')}
          </Button>
          <Button disabled={busy} onClick={dismissSwitchHint}>
            {t('Stay here')}
          </Button>
        </div>
      </PopoverContent>
    </Popover>
  )
}
