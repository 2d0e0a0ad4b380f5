import { Checkbox } from '#client/ui/kit/Checkbox.tsx'

interface SettingsCheckboxRowProps {
  checked: boolean
  onChange: (isOn: boolean) => void
  label: string
  /** What it does, in a quiet line below. */
  hint?: string
}

/** A choice that waits to be saved. */
export function SettingsCheckboxRow({ checked, onChange, label, hint }: SettingsCheckboxRowProps) {
  return (
    <div>
      <Checkbox checked={checked} onCheckedChange={onChange}>
        {label}
        {hint && <span className="block type-caption text-muted">{hint}</span>}
      </Checkbox>
    </div>
  )
}
