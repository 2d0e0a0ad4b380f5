import type { ReactNode } from 'react'
import { fileIcons } from '#client/files/shared/fileIcons.ts'

interface NotShownProps {
  kind: keyof typeof fileIcons
  text: string
  /** What people can do instead. */
  children?: ReactNode
}

/** Stands in the viewer for a file that it cannot show. */
export function NotShown({ kind, text, children }: NotShownProps) {
  const Icon = fileIcons[kind]
  return (
    <div className="media-viewer-nothing">
      <Icon size={32} />
      <p>{text}</p>
      {children}
    </div>
  )
}
