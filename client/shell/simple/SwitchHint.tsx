import '#client/shell/simple/welcome.css'
import type { ReactNode } from 'react'
import { dismissSwitchHint } from '#client/dashboards/shared/simpleView.ts'
import { useText } from '#client/shell/simple/copy.ts'
import { useViewSwitch } from '#client/shell/simple/useViewSwitch.ts'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Popover, PopoverAnchor, PopoverContent } from '#client/ui/kit/Popover.tsx'

/** Shows somebody who has just chosen a view where they can choose again. Its child is the switch. */
export default function SwitchHint({ children }: { children: ReactNode }) {
  const t = useText()
  const { isSimple, busy, turn } = useViewSwitch()
  return (
    <Popover open onOpenChange={isOpen => isOpen || busy || dismissSwitchHint()}>
      <PopoverAnchor asChild>
        <div className="view-spotlight">{children}</div>
      </PopoverAnchor>
      <PopoverContent align="end" sideOffset={14} collisionPadding={12} className="view-hint">
        <Badge>{t('New')}</Badge>
        <h2 className="type-h3">{isSimple ? t('This is the simple view') : t('This is the advanced view')}</h2>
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
