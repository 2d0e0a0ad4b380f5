import type { RiridaIcon } from '#client/ui/icons/drawing/createIconComponent.tsx'
import { RiridaBan } from '#client/ui/icons/RiridaBan.ts'
import { RiridaHourglass } from '#client/ui/icons/RiridaHourglass.ts'
import { RiridaLink } from '#client/ui/icons/RiridaLink.ts'
import type { LinkMode } from '#common/links/taskLinks.ts'

/** How the kinds of links are called, and what they mean. */
export const linkModes = {
  RELATED: { icon: RiridaLink, label: 'Related to', meaning: 'Both tasks belong together.' },
  WAITING_ON: { icon: RiridaHourglass, label: 'Waiting on', meaning: 'This task waits until the other one is done.' },
  BLOCKING: { icon: RiridaBan, label: 'Blocking', meaning: 'The other task waits until this one is done.' },
} as const satisfies Record<LinkMode, { icon: RiridaIcon; label: string; meaning: string }>
