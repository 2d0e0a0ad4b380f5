import './NavigationAvatar.css'
import type { CSSProperties } from 'react'
import { RiridaPlane } from '#client/ui/icons/RiridaPlane.ts'
import { useText } from '#client/ui/people/copy.ts'
import { Face } from '#client/ui/people/PersonAvatar.tsx'

interface NavigationAvatarProps {
  /** The person's name. */
  label?: string
  avatarUrl?: string | null
  /** "online", "offline" or "leave"; nothing for no dot. */
  presence?: string | null
  /** In pixels. */
  size?: number
}

/** A person with a dot that tells whether they are here. */
export function NavigationAvatar({
  label = '',
  avatarUrl = '',
  presence = 'offline',
  size = 29,
}: NavigationAvatarProps) {
  const t = useText()
  const words: Record<string, string> = { online: t('Online'), offline: t('Offline'), leave: t('On leave') }
  return (
    <span
      className="navigation-avatar"
      data-presence={presence || undefined}
      style={{ '--avatar-size': `${size}px` } as CSSProperties}
    >
      <Face name={label} src={avatarUrl} size={size} aria-label={label || undefined} />
      {presence && (
        <span
          // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role -- a dot is drawn, not loaded
          role="img"
          aria-label={words[presence] ?? presence}
          className="navigation-avatar-dot"
        >
          {presence === 'leave' && <RiridaPlane size={9} />}
        </span>
      )}
    </span>
  )
}
