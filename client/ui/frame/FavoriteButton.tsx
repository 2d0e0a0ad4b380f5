/*
 * Draws a star button that adds one thing to the favorites of its kind or removes it. The state
 * belongs to `useFavorites`, and the button keeps no copy. The label names what a press will do,
 * while the filled star shows how things stand now.
 */
import { type FavoriteKind, useFavorites } from '#client/core/device/useFavorites.ts'
import { useText } from '#client/ui/frame/copy.ts'
import { RiridaStar } from '#client/ui/icons/RiridaStar.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'

interface FavoriteButtonProps {
  kind: FavoriteKind
  /**
   * Looked up among the favorites of `kind`, so both have to belong to the same thing.
   */
  id: string
  size?: number
}

/** The star of something, which brings it to the top or into the sidebar. */
export function FavoriteButton({ kind, id, size = 14 }: FavoriteButtonProps) {
  const t = useText()
  const { isFavorite, toggleFavorite } = useFavorites(kind)
  const isStarred = isFavorite(id)
  return (
    <RiridaIconButton
      label={isStarred ? t('Remove from favorites') : t('Add to favorites')}
      onClick={() => toggleFavorite(id)}
    >
      <RiridaStar size={size} className={isStarred ? 'fill-current' : undefined} />
    </RiridaIconButton>
  )
}
