import type { ReactNode } from 'react'
import { SettingsDisclosure } from '#client/account/shared/SettingsDisclosure.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Switch } from '#client/ui/kit/Switch.tsx'
import { useText } from '#client/website/copy.ts'

interface EntryCardProps {
  title: string
  /** Whether visitors see it, and what the switch for that is called. */
  shown: { label: string; value: boolean; onChange: (value: boolean) => void }
  /** Without it the entry is the first one. */
  moveEarlier?: () => void
  moveLabel?: string
  remove?: () => void
  removeLabel?: string
  children: ReactNode
}

/** An entry of one of the website's lists. It opens when somebody wants to change it. */
export function EntryCard(props: EntryCardProps) {
  const { title, shown, moveEarlier, moveLabel, remove, removeLabel, children } = props
  const t = useText()
  return (
    <SettingsDisclosure title={<bdi>{title}</bdi>} status={shown.value ? t('Visible') : t('Hidden')}>
      <div className="flex flex-col gap-lg">
        <Switch checked={shown.value} onCheckedChange={shown.onChange}>
          {shown.label}
        </Switch>
        {children}
        {remove && (
          <div className="flex flex-wrap gap-sm">
            <Button type="button" variant="outline" size="sm" disabled={!moveEarlier} onClick={moveEarlier}>
              {moveLabel}
            </Button>
            <Button type="button" variant="outline" size="sm" onClick={remove}>
              {removeLabel}
            </Button>
          </div>
        )}
      </div>
    </SettingsDisclosure>
  )
}
