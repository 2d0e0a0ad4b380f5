import { useText } from '#client/spaces/copy.ts'
import { Switch } from '#client/ui/kit/Switch.tsx'

interface PrivacySwitchProps {
  label: string
  /** Who can open it while it is not private. */
  openTo: string
  isPrivate: boolean
  onChange: (isPrivate: boolean) => void
}

/** Leaves something new to whoever creates it. */
export function PrivacySwitch({ label, openTo, isPrivate, onChange }: PrivacySwitchProps) {
  const t = useText()
  return (
    <Switch checked={isPrivate} onCheckedChange={onChange}>
      {label}
      <span className="block type-caption text-muted">{isPrivate ? t('Only you can open it.') : openTo}</span>
    </Switch>
  )
}
