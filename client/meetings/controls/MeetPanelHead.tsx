import './controls.css'
import type { ReactNode } from 'react'
import type { PageIcon } from '#client/ui/kit/AppPageHeader.tsx'
import { SectionHeader } from '#client/ui/kit/SectionHeader.tsx'

interface MeetPanelHeadProps {
  icon: PageIcon
  eyebrow?: ReactNode
  title: ReactNode
  description?: ReactNode
}

/** What a panel of the meetings page is about. */
export const MeetPanelHead = ({ icon: Icon, ...words }: MeetPanelHeadProps) => (
  <div className="meet-panel-head">
    <span className="rd-tone-primary">
      <Icon aria-hidden />
    </span>
    <SectionHeader {...words} />
  </div>
)
