import './controls.css'
import type { ReactNode } from 'react'
import type { PageIcon } from '#client/ui/kit/AppPageHeader.tsx'
import { IconTile } from '#client/ui/kit/IconTile.tsx'
import { SectionHeader } from '#client/ui/kit/SectionHeader.tsx'

interface MeetPanelHeadProps {
  icon: PageIcon
  eyebrow?: ReactNode
  title: ReactNode
  description?: ReactNode
}

/** What a panel of the meetings page is about. */
export const MeetPanelHead = ({ icon, ...words }: MeetPanelHeadProps) => (
  <div className="meet-panel-head">
    <IconTile icon={icon} tone="primary" />
    <SectionHeader {...words} />
  </div>
)
