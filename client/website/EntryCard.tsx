import { type ReactNode, useState } from 'react'
import { Button } from '#client/ui/kit/Button.tsx'
import { Switch } from '#client/ui/kit/Switch.tsx'
import { SettingsDisclosure } from '#client/ui/settings/SettingsDisclosure.tsx'
import { useText } from '#client/website/copy.ts'

interface EntryCardProps {
  title: string
  /** Whether visitors see it, and what the switch for that is called. */
  shown: { label: string; value: boolean; onChange: (value: boolean) => void }
  /** Without a label the order is none of ours, and without the rest the entry is the first one. */
  moveLabel?: string
  moveEarlier?: () => void
  remove?: () => void
  removeLabel?: string
  children: ReactNode
}

/** An entry of one of the website's lists. It opens when somebody wants to change it. */
export function EntryCard(props: EntryCardProps) {
  const { title, shown, moveEarlier, moveLabel, remove, removeLabel, children } = props
  const t = useText()
  // A whole website has more fields than a page should draw at once.
  const [wasOpened, setWasOpened] = useState(false)
  return (
    <SettingsDisclosure
      title={<bdi>{title}</bdi>}
      status={shown.value ? t('Visible') : t('Hidden')}
      onOpen={() => setWasOpened(true)}
    >
      <div className="flex flex-col gap-lg">
        <Switch checked={shown.value} onCheckedChange={shown.onChange}>
          {shown.label}
        </Switch>
        {wasOpened && children}
        {remove && (
          <div className="flex flex-wrap gap-sm">
            {moveLabel && (
              <Button type="button" variant="outline" size="sm" disabled={!moveEarlier} onClick={moveEarlier}>
                {moveLabel}
              </Button>
            )}
            <Button type="button" variant="outline" size="sm" onClick={remove}>
              {removeLabel}
            </Button>
          </div>
        )}
      </div>
    </SettingsDisclosure>
  )
}
