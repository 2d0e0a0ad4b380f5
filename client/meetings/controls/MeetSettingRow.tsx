import './controls.css'
import type { PageIcon } from '#client/ui/kit/AppPageHeader.tsx'
import { Switch } from '#client/ui/kit/Switch.tsx'

interface MeetSettingRowProps {
  icon: PageIcon
  label: string
  checked: boolean
  onCheckedChange: (checked: boolean) => void
}

/** One of the choices of a meeting, with its switch at the end of the line. */
export const MeetSettingRow = ({ icon: Icon, label, ...choice }: MeetSettingRowProps) => (
  <label className="meet-setting">
    <Icon aria-hidden />
    <span className="truncate">{label}</span>
    <Switch {...choice} />
  </label>
)
